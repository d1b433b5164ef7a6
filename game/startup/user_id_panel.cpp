#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "game/account/account_manager.h"
#include "game/core/system_util.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr size_t LongestShownId = 26;
constexpr size_t ShownOfGuestId = 8;

std::string SignedInId()
{
    if (!World::Current().platform.facts.IsMobile())
        return SystemUtil::GetUUID().Reveal();
    const AccountManager& account = *AccountManager::Instance();
    return account.UserId(account.rodiLoginIdGoogle.empty());
}

/// A guest's id is all that it takes to play as that guest, and screens get photographed and streamed.
std::string ShownId()
{
    const std::string whole = SignedInId();
    if (!World::Current().platform.facts.IsMobile())
        return whole.substr(0, ShownOfGuestId) + "-****-****-****";
    return whole.size() > LongestShownId ? whole.substr(0, LongestShownId - 1) + "..." : whole;
}

/// Shows the id of the account, which the customer centre asks for, and copies it.
class LocalizedRODI_PanUserId : public Component {
public:
    VIEWS(id, copy)

private:
    void OnCreated() override
    {
        copy->onClick.Listen(*this, [] {
            World::Current().platform.writeClipboard(SignedInId());
            UIManager::Instance()->ShowToast(Tr("ID가 복사되었습니다."));
        });
    }

    void OnActivated() override { id->SetText(Tr("계정 ID: {0}", ShownId())); }

    View<Label> id;
    View<Button> copy;
};

} // namespace

COMPONENT(LocalizedRODI_PanUserId);

} // namespace game
