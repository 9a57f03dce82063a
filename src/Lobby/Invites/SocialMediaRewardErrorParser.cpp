#include "Lobby/Invites/SocialMediaRewardErrorParser.h"

#include "Core/Records/Model/SocialMediaReward.h"
#include "Network/Api/WebApi/ApiV2ErrorParser.h"

using namespace Velk::Model::SocialMediaReward::SocialMediaRewardErrorCodes;

bool SocialMediaRewardErrorParser::TryParse(const ApiOutcome& result, std::optional<Response>& error) {
    return ApiV2ErrorParser::TryToResponse(result, error);
}

std::optional<int> SocialMediaRewardErrorParser::GetErrorId(const ApiOutcome& result) {
    std::optional<Response> error;
    return TryParse(result, error) ? std::optional<int>(error->id) : std::nullopt;
}

QString SocialMediaRewardErrorParser::GetErrorTitle(const ApiOutcome& result) {
    std::optional<Response> error;
    return TryParse(result, error) ? error->title : QString();
}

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

QString SocialMediaRewardErrorParser::ToFa(const ApiOutcome& result) {
    if (result.HttpStatus() == 401) return "نشست شما منقضی شده. دوباره وارد شوید.";
    if (const auto id = GetErrorId(result)) return ToFa(*id);
    return "خطا در ارتباط با سرور";
}
