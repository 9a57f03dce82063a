/*
 * Translates failed sticker requests into Persian sentences and answers which kind of failure
 * occurred. Codes index a table of texts that starts at NotFound. Three kinds are also recognised
 * by HTTP status, the others by the server's error id alone.
 */
#include "Domain/Stickers/StickerErrorParser.h"

#include "Core/Records/Model/Sticker.h"

namespace Codes = Velk::Model::Sticker::StickerErrorCodes;

// The order must follow the codes without gaps: NotFound + 3 takes the fourth text, the one about
// too little balance. isKnown uses the table's size, so with eleven texts NotFound + 10 is the
// last code accepted.
static constexpr const char* texts[] = {
    "این استیکر یا بسته پیدا نشد.",
    "این بسته رایگان است.",
    "این بسته در دسترس نیست.",
    "موجودی سکه یا جم کافی نیست.",
    "لیست علاقه مندی نامعتبر است.",
    "این استیکر را ندارید یا غیرفعال است.",
    "درخواست نامعتبر است.",
    "تعداد ارسال استیکر زیاد است. کمی صبر کنید.",
    "این استیکر در این گفتگو مجاز نیست.",
    "قیمت بسته تغییر کرده است.",
    "این دسته پیدا نشد.",
};

static bool isKnown(int code) {
    return code >= Codes::NotFound && code < Codes::NotFound + int(std::size(texts));
}

QString StickerErrorParser::ToFa(int code) {
    return QString::fromUtf8(isKnown(code) ? texts[code - Codes::NotFound] : "انجام این عملیات ممکن نشد.");
}

// An expired session outranks any error id. A known id comes before the status, so a 429 without
// an id still gets the rate limit text. An unknown id ends in the general sentence, and no id at
// all in the connection error.
QString StickerErrorParser::ToFa(const ApiOutcome& result) {
    if (result.HttpStatus() == 401) return QStringLiteral("نشست شما منقضی شده. دوباره وارد شوید.");
    const auto id = GetErrorId(result);
    if (id && isKnown(*id)) return ToFa(*id);
    if (IsRateLimited(result)) return ToFa(Codes::RateLimited);
    if (IsPriceChanged(result)) return ToFa(Codes::PriceChanged);
    return id ? ToFa(*id) : QStringLiteral("خطا در ارتباط با سرور");
}

// Either sign is enough, but a successful result never counts.
static bool hasFailed(const ApiOutcome& result, int status, int code) {
    return !result.IsSuccess() && (result.HttpStatus() == status || StickerErrorParser::Is(result, code));
}

bool StickerErrorParser::IsNotFound(const ApiOutcome& r) { return hasFailed(r, 404, Codes::NotFound); }
bool StickerErrorParser::IsRateLimited(const ApiOutcome& r) { return hasFailed(r, 429, Codes::RateLimited); }
bool StickerErrorParser::IsPriceChanged(const ApiOutcome& r) {
    return hasFailed(r, 409, Codes::PriceChanged);
}
// This test and those below ignore the status and need the server's id.
bool StickerErrorParser::IsFreePack(const ApiOutcome& r) { return Is(r, Codes::FreePack); }
bool StickerErrorParser::IsInactivePack(const ApiOutcome& r) { return Is(r, Codes::InactivePack); }
bool StickerErrorParser::IsInsufficientBalance(const ApiOutcome& r) {
    return Is(r, Codes::InsufficientBalance);
}
bool StickerErrorParser::IsFavoritesInvalid(const ApiOutcome& r) { return Is(r, Codes::FavoritesInvalid); }
bool StickerErrorParser::IsStickerUnavailable(const ApiOutcome& r) {
    return Is(r, Codes::StickerUnavailable);
}
bool StickerErrorParser::IsInvalidRequest(const ApiOutcome& r) { return Is(r, Codes::InvalidRequest); }
bool StickerErrorParser::IsWrongMode(const ApiOutcome& r) { return Is(r, Codes::WrongMode); }
bool StickerErrorParser::IsCategoryNotFound(const ApiOutcome& r) { return Is(r, Codes::CategoryNotFound); }
