#pragma once

#include "game/account/bridge/answers.h"
#include "game/account/bridge/facade.h"

namespace game::KelvoPlus {

/// Stands in for the account platform's library, with the methods that the game relies on. It shows the policies and
/// the choice of account on pages of its own, and remembers both in a file of its own. The local services vouch for its
/// members, so a script has a sign-in refused with `refuse account/login 403`, and a leave with `account/leave`.
std::unique_ptr<KPFacade> MakeLocalFacade(KPAnswers& answers);

} // namespace game::KelvoPlus
