#include "game/account/bridge/replies.h"

#include "engine/record/json.h"
#include "game/account/bridge/diagnostics.h"

#include <fmt/ranges.h>
#include <nlohmann/json.hpp>

namespace game::KelvoPlus {
namespace {

constexpr const char* Source = "the platform's answer";

template <class Value>
Value ValueOf(const Json& answer)
{
    Response<Value> response;
    ReadJson(answer, engine::Value::Of(response), Source, UnknownKeys::Skip);
    return response.value;
}

} // namespace

std::string CodesInWords(std::string_view answer)
{
    const Json json = Json::parse(answer, nullptr, false);
    std::vector<std::string> codes;
    const auto add = [&](const char* path, auto inWords) {
        const Json::json_pointer place(path);
        if (json.contains(place) && json[place].is_number_integer())
            codes.push_back(inWords(json[place].get<int>()));
    };
    add("/response_code", [](int code) { return InWords(ResponseCode{code}); });
    add("/value/result_code", [](int code) { return InWords(ErrorCode{code}); });
    add("/value/http_status", [](int status) { return fmt::format("HTTP {}", status); });
    return codes.empty() ? "an answer without a code" : fmt::to_string(fmt::join(codes, ", "));
}

std::string AnswerInWords(std::string_view answer)
{
    const Json::json_pointer token("/value/access_token");
    Json json = Json::parse(answer, nullptr, false);
    if (json.contains(token))
        json[token] = KPUtils::Masked;
    return CodesInWords(answer) + '\n' + (json.is_discarded() ? std::string(answer) : json.dump(KPUtils::IndentWidth));
}

ConflictValue ReadConflict(std::string_view answer)
{
    return ValueOf<ConflictValue>(ParseJson(answer, Source));
}

LinkValue ReadLink(std::string_view answer)
{
    const Json::json_pointer params("/value/error_params");
    Json json = ParseJson(answer, Source);
    if (json.contains(params) && !json[params].is_string() && !json[params].is_null())
        json[params] = json[params].dump();
    return ValueOf<LinkValue>(json);
}

} // namespace game::KelvoPlus
