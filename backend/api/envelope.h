#pragma once

#include "backend/api/call.h"

namespace backend {

/// Whether a purchase of this name is a buff that the replies tell of.
bool IsBuff(std::string_view name);

/// What every reply says besides its own members. It begins as a success that is about nobody.
class Envelope {
public:
    Envelope(const Switches& switches, ServerTime now, const std::string& origin);

    void Describe(const Player& player, bool hasReadPlayer);
    void Refuse(const Refusal& refusal);

    MessagePackMap Around(MessagePackMap members) const;

private:
    ServerTime now;
    DBData::BaseData record;
};

} // namespace backend
