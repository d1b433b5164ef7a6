#pragma once

#include "game/core/numbered_enum.h"

/// What the platform answers: a `Response`, whose value depends on the request. Here are its codes, and the values that
/// tell of an identity which may belong to another member.
namespace game::KelvoPlus {

/// Whether the request has been served, and if not, who turned it down.
NUMBERED_ENUM(ResponseCode, SUCCESS = 0, TIMEOUT = 100, HTTP_STATUS_FAIL = 200, LOGIC_FAIL = 300, MARKET_FAIL = 400,
              USER_CANCEL = 500, UNKNOWN = 600, PERMISSION_REQUIRED = 900)

/// Why the platform's own rules have turned it down.
NUMBERED_ENUM(ErrorCode, API_OK = 0,

              // Who is asking
              API_ERR_AUTH_APP = 100, API_ERR_AUTH_SSN_NOT_AVAILABLE = 109, API_ERR_AUTH_MEMBER, API_ERR_AUTH_ADULT,
              API_ERR_AUTH_NEED_PASSWORD, API_ERR_AUTH_NOT_ADULT, API_ERR_AUTH_REGISTER_REQUIRE,
              API_ERR_AUTH_EXCEED_SSN_LIMIT, API_ERR_AUTH_ACCOUNT_MERGE_REQUIRE, API_ERR_AUTH_SSN_PROVIDER_FAULT = 118,
              API_ERR_AUTH_SSN_PREVENTION, API_ERR_AUTH_ACCESS_TOKEN, API_ERR_REQUEST_VALIDATION,
              API_ERR_GAME_MERGE_SUSPEND = 123, API_ERR_REGISTER_DUP_ACCOUNT = 140, API_ERR_REGISTER_DUP_EMAIL,

              // What is asked for
              API_ERR_REQ_WRONG = 200, API_ERR_REQ_DUP_EMAIL, API_ERR_REQ_DUP_NICKNAME, API_ERR_REQ_SNS_REGISTER,
              API_ERR_REQ_SNS_MAPPING_FRIENDS, API_ERR_REQ_ALREADY_FRIEND, API_ERR_REQ_INVALID_NICKNAME,
              API_ERR_REQ_SNS_DUP_POST = 208, API_ERR_PARTNER = 250, API_ERR_PARTNER_AUTHORITY, API_ERR_EXEC = 300,
              API_ERR_REQ_PATH = 400, API_ERR_DOWN_SVC = 500, API_ERR_UNKNOWN = 999,

              // Rules for what is typed in
              API_ERR_REQ_ILLEGAL_EMAIL = 10100, API_ERR_REQ_ILLEGAL_EMAIL_MIN, API_ERR_REQ_ILLEGAL_EMAIL_MAX,
              API_ERR_REQ_ILLEGAL_PASSWORD = 10120, API_ERR_REQ_ILLEGAL_PASSWORD_MIN, API_ERR_REQ_ILLEGAL_PASSWORD_MAX,
              API_ERR_REQ_ILLEGAL_PASSWORD_NSEQUENCE, API_ERR_REQ_ILLEGAL_PASSWORD_NREPEAT,
              API_ERR_REQ_ILLEGAL_NICKNAME = 10140, API_ERR_REQ_ILLEGAL_NICKNAME_MIN, API_ERR_REQ_ILLEGAL_NICKNAME_MAX,
              API_ERR_REQ_ILLEGAL_NICKNAME_NNUM, API_ERR_REQ_ILLEGAL_NICKNAME_NNUMREPEAT,
              API_ERR_REQ_ILLEGAL_NICKNAME_NCONSONANT_VOWEL,

              // The state of the account
              API_ERR_WRONG_PASSWORD_COUNT_EXCEEDED = 11114, API_ERR_RESTRICTED_ABUSE_ACCOUNT = 11116,
              API_ERR_SLEEP_ACCOUNT = 11124, API_ERR_UNREGISTER_ACCOUNT, API_ERR_SUSPENDED_ACCOUNT,
              API_ERR_EXTRA_PASSWORD_ACCOUNT, API_ERR_FRAUD_CHILD_ACCOUNT = 11132, API_ERR_FRAUD_ACCOUNT,
              API_ERR_BLOCK_GAME_ACCOUNT = 11136, API_ERR_REQ_RESTRICTED_EMAIL = 12102,
              API_ERR_NICKNAME_CHANGE_EXCEEDED = 12106)

/// The answer's codes with their names, as in "LOGIC_FAIL (300), API_ERR_AUTH_MEMBER (110)".
std::string CodesInWords(std::string_view answer);
/// These, and then all of it but its token, laid out.
std::string AnswerInWords(std::string_view answer);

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
    std::string error_params; ///< Whatever it was: what is no text is kept as its JSON.
    std::vector<ConflictList> conflict_list;
    std::string result_msg, access_token;
    FIELDS(result_code, error_params, conflict_list, result_msg, access_token)
};

template <class Value>
struct Response {
    int response_code = 0;
    Value value;
    FIELDS(response_code, value)
};

// These throw a `DataError` for an answer in another format.
ConflictValue ReadConflict(std::string_view answer);
LinkValue ReadLink(std::string_view answer);

} // namespace game::KelvoPlus
