/*
 * Sorts failed gallery calls by the server's error id, for the controller's next step and for
 * Persian texts to the user. An outcome without an id matches none of the checks.
 */
#include "ProfilePicturesErrorParser.h"

#include "Core/Records/Model/Profile.h"

using namespace Velk::Model::Profile::ProfilePictureErrorCodes;

bool ProfilePicturesErrorParser::IsAlreadyBought(const ApiOutcome& result) {
    return GetErrorId(result) == AlreadyBought;
}

bool ProfilePicturesErrorParser::IsNotOwned(const ApiOutcome& result) {
    return GetErrorId(result) == NotOwned;
}

// A code listed here makes the controller reload the gallery after a failed purchase or equip.
bool ProfilePicturesErrorParser::ShouldRefreshGallery(const ApiOutcome& result) {
    const auto id = GetErrorId(result);
    return id == UnknownOrInactive || id == AlreadyBought || id == ShopItemMissing;
}

QString ProfilePicturesErrorParser::ToFa(const ApiOutcome& result) { return textFor(result, &ToFa); }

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
    // Also catches codes that have no case above, so each code has a text.
    default:
        return QStringLiteral("انجام این عملیات ممکن نشد.");
    }
}
