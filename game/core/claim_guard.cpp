/*
 * Keeps only a weak reference to the claim under way, so the guards' shared pointers alone decide
 * how long it lasts.
 */
#include "game/core/claim_guard.h"

#include "engine/app/world.h"

namespace game {
namespace {

struct Claims {
    std::weak_ptr<void> underWay;
};

} // namespace

ClaimGuard ClaimGuard::Take()
{
    ClaimGuard guard;
    if (!IsTaken()) {
        guard.claim = std::make_shared<bool>();
        Service<Claims>().underWay = guard.claim;
    }
    return guard;
}

bool ClaimGuard::IsTaken()
{
    return !Service<Claims>().underWay.expired();
}

} // namespace game
