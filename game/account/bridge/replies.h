#pragma once

#include "game/game.h"

/// What the platform answers: always a `Response`, here for linking an identity that may belong to another member.
namespace game::KelvoPlus {

struct ConflictValue {
    std::string conflict_case, provider, provider_user_srl, access_token, conflict_yn;
    int conflict_member_id = 0;
    FIELDS(conflict_case, provider, provider_user_srl, conflict_member_id, access_token, conflict_yn)
};

struct ConflictList {
    std::string member_id, provider_user_srl, provider_sns_srl, provider_sns;
    FIELDS(member_id, provider_user_srl, provider_sns_srl, provider_sns)
};

struct LinkValue {
    int result_code = 0;
    std::vector<ConflictList> conflict_list;
    std::string result_msg, access_token;
    FIELDS(result_code, conflict_list, result_msg, access_token)
};

template <class Value>
struct Response {
    int response_code = 0;
    Value value;
    FIELDS(response_code, value)
};

} // namespace game::KelvoPlus
