#include "Lobby/Invites/SocialMediaRewardErrorParser.h"

#include "Core/Records/Model/SocialMediaReward.h"

using namespace Velk::Model::SocialMediaReward::SocialMediaRewardErrorCodes;

bool SocialMediaRewardErrorParser::IsAlreadyClaimed(const ApiOutcome& result) {
    return GetErrorId(result) == AlreadyClaimed;
}
bool SocialMediaRewardErrorParser::ShouldRefreshCatalog(const ApiOutcome& result) {
    return GetErrorId(result) == NotFoundOrDisabled;
}
bool SocialMediaRewardErrorParser::ShouldDisableClaim(const ApiOutcome& result) {
    return GetErrorId(result) == InvalidConfig;
}

QString SocialMediaRewardErrorParser::ToFa(int code) {
    switch (code) {
    case AlreadyClaimed:
        return "این جایزه قبلاً دریافت شده است.";
    case NotFoundOrDisabled:
        return "این مورد دیگر در دسترس نیست.";
    case InvalidConfig:
        return "پیکربندی جایزه نامعتبر است.";
    default:
        return "انجام این عملیات ممکن نشد.";
    }
}

QString SocialMediaRewardErrorParser::ToFa(const ApiOutcome& result) { return textFor(result, &ToFa); }
