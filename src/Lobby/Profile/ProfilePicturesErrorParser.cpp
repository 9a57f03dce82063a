#include "ProfilePicturesErrorParser.h"

#include "Core/Records/Model/Profile.h"
#include "Network/Api/WebApi/ApiV2ErrorParser.h"

using namespace Velk::Model::Profile::ProfilePictureErrorCodes;

bool ProfilePicturesErrorParser::TryParse(const ApiOutcome& result, std::optional<Response>& error) {
    return ApiV2ErrorParser::TryToResponse(result, error);
}

std::optional<int> ProfilePicturesErrorParser::GetErrorId(const ApiOutcome& result) {
    std::optional<Response> error;
    return TryParse(result, error) ? std::optional<int>(error->id) : std::nullopt;
}

QString ProfilePicturesErrorParser::GetErrorTitle(const ApiOutcome& result) {
    std::optional<Response> error;
    return TryParse(result, error) ? error->title : QString();
}

bool ProfilePicturesErrorParser::IsAlreadyBought(const ApiOutcome& result) {
    return GetErrorId(result) == AlreadyBought;
}

bool ProfilePicturesErrorParser::IsNotOwned(const ApiOutcome& result) {
    return GetErrorId(result) == NotOwned;
}

bool ProfilePicturesErrorParser::ShouldRefreshGallery(const ApiOutcome& result) {
    const auto id = GetErrorId(result);
    return id == UnknownOrInactive || id == AlreadyBought || id == ShopItemMissing;
}

QString ProfilePicturesErrorParser::ToFa(const ApiOutcome& result) {
    if (result.HttpStatus() == 401) return QStringLiteral("نشست شما منقضی شده. دوباره وارد شوید.");
    const auto id = GetErrorId(result);
    return id ? ToFa(*id) : QStringLiteral("خطا در ارتباط با سرور");
}

QString ProfilePicturesErrorParser::ToFa(int code) {
    switch (code) {
    case NotOwned:
        return QStringLiteral("ابتدا این تصویر را بخرید.");
    case UsernameTaken:
        return QStringLiteral("این نام کاربری قبلاً گرفته شده است.");
    case UnknownOrInactive:
        return QStringLiteral("این تصویر دیگر در دسترس نیست.");
    case AlreadyBought:
        return QStringLiteral("این تصویر قبلاً خریداری شده است.");
    case MissingShopItemId:
    case ShopItemMissing:
    case InvalidPrice:
        return QStringLiteral("این تصویر الان قابل خرید نیست.");
    case InsufficientFunds:
        return QStringLiteral("موجودی کافی نیست.");
    default:
        return QStringLiteral("انجام این عملیات ممکن نشد.");
    }
}
