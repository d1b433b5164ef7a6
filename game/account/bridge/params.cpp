#include "game/account/bridge/params.h"

namespace game::KelvoPlus {

std::string YesNo(std::optional<bool> flag)
{
    return !flag ? "" : *flag ? "Y" : "N";
}

std::string TrueFalse(std::optional<bool> flag)
{
    return !flag ? "" : *flag ? "True" : "False";
}

StringMap KPParams::ToDictionary() const
{
    struct Row {
        const char* key;
        ParamText text;
    };
    // clang-format off
    const Row rows[] = {
        {"app_id", appId}, {"app_key", appKey}, {"app_secret", appSecret}, {"app_ver", appVersion}, {"udid", udid},
        {"access_token", accessToken}, {"check_token", checkToken}, {"os_ver", osVersion}, {"device_cd", deviceCd},
        {"sns_cd", snsCd}, {"locale", locale}, {"extra_info", extraInfo}, {"device_token", deviceToken},
        {"extern_user_srl", externUserSrl}, {"member_id", memberId}, {"memberIds", memberIds},
        {"member_ids", member_ids}, {"code", code}, {"use", TrueFalse(use)}, {"score", score}, {"start", start},
        {"size", size}, {"provider", provider}, {"provider_client_id", providerClientId},
        {"provider_user_srl", providerUserSrl}, {"provider_access_token", providerAccessToken},
        {"provider_refresh_token", providerRefreshToken}, {"code", appleAuthCode}, {"ad_yn", YesNo(ad)},
        {"ad_night_yn", YesNo(adNight)}, {"chosen_member_id", chosenMemberId}, {"mob_svc_yn", YesNo(mobSvc)},
        {"privacy_yn", YesNo(privacy)}, {"is_force", YesNo(isForce)}, {"district_srl", districtSrl},
        {"country_srl", countrySrl}, {"depth", depth}, {"agree_marketing_yn", YesNo(agreeMarketing)},
        {"agree_mobile_service_yn", YesNo(agreeMobileService)}, {"agree_rodi_yn", YesNo(agreeRodi)},
        {"agree_privacy_yn", YesNo(agreePrivacy)}, {"token", token}, {"package_list", packageList},
        {"option1", option1}, {"option2", option2}, {"option3", option3}, {"option4", option4}, {"option5", option5},
        {"captcha", captcha}, {"feeling", feeling}, {"account_srl", accountSrl}, {"merge_yn", YesNo(merge)},
        {"version", version}, {"platform_cd", platformCd}, {"ad_terms_agree_yn", YesNo(adTermsAgree)},
        {"ad_night_agree_yn", YesNo(adNightAgree)}, {"data", data}, {"gameAuth", gameAuth}, {"referrer", referrer},
        {"device_id", deviceId}, {"is_review", TrueFalse(isReview)}, {"reward_only", TrueFalse(rewardOnly)},
        {"reward_id", rewardId}, {"sns_user_srl", snsUserSrl}, {"block", TrueFalse(block)},
        {"use_yn", TrueFalse(useYn)},
    };
    // clang-format on
    StringMap params;
    for (const auto& [key, text] : rows)
        if (text && !params.emplace(key, *text).second)
            throw std::invalid_argument(fmt::format("two parameters have the key \"{}\"", key));
    return params;
}

ParamBuilder& ParamBuilder::Put(Str key, const ParamText& text)
{
    if (text)
        params[key] = *text;
    else
        params.erase(key);
    return *this;
}

} // namespace game::KelvoPlus
