#include "game/core/claim_guard.h"

#include "engine/app/world.h"

namespace game {
namespace {

struct Claims {
    std::map<ClaimGuard::Kind, std::weak_ptr<ClaimGuard::Kind>> underWay;
};

} // namespace

ClaimGuard ClaimGuard::Take(Kind kind)
{
    ClaimGuard guard;
    if (!IsTaken(kind)) {
        guard.claim = std::make_shared<Kind>(kind);
        Service<Claims>().underWay[kind] = guard.claim;
    }
    return guard;
}

bool ClaimGuard::IsTaken(Kind kind)
{
    return !Service<Claims>().underWay[kind].expired();
}

} // namespace game
