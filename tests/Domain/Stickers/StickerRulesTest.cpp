#include "Domain/Stickers/StickerErrorParser.h"
#include "Domain/Stickers/StickerMessageRules.h"
#include "QtPrinters.h"

#include <gtest/gtest.h>

TEST(StickerRules, OlderMessagesNameTheirStickerInTheText) {
    const struct {
        const char* body;
        int id;
        const char* name;
        bool isUsable;
    } cases[] = {
        {"#velk_sticker:42", 42, "", true},
        {"#velk_sticker: 42 | Hello ", 42, "Hello", true},
        {"#velk_sticker:42|", 42, "", true},
        {"#velk_sticker:N: Smile", 0, "Smile", true},
        {"#velk_sticker:n:", 0, "", false},
        {"#velk_sticker:0|x", 0, "x", false},
        {"#velk_sticker:99999999999", 0, "", false},
        {"#velk_sticker:abc", 0, "", false},
        {"#velk_sticker:", 0, "", false},
        {"42", 0, "", false},
    };
    for (const auto& each : cases) {
        int id = 7;
        QString name = "old";
        EXPECT_EQ(StickerMessageRules::TryParseLegacyBody(each.body, id, name), each.isUsable) << each.body;
        EXPECT_EQ(id, each.id) << each.body;
        EXPECT_EQ(name, QString(each.name)) << each.body;
    }
    EXPECT_EQ(StickerMessageRules::Preview(1, {}, "#velk_sticker:42"), "استیکر");
    EXPECT_EQ(StickerMessageRules::Preview(11, {}, {}), "استیکر");
    EXPECT_EQ(StickerMessageRules::Preview(1, {}, " #velk_sticker:42"), " #velk_sticker:42");
}

TEST(StickerRules, FailuresAreToldByTheirMostTellingSign) {
    const struct {
        ApiErrorKind kind;
        int status, code;
        const char* text;
    } cases[] = {
        {ApiErrorKind::Auth, 401, 2504, "نشست شما منقضی شده. دوباره وارد شوید."},
        {ApiErrorKind::Http, 400, 2504, "موجودی سکه یا جم کافی نیست."},
        {ApiErrorKind::Http, 429, 0, "تعداد ارسال استیکر زیاد است. کمی صبر کنید."},
        {ApiErrorKind::Http, 409, 0, "قیمت بسته تغییر کرده است."},
        {ApiErrorKind::Http, 400, 3001, "انجام این عملیات ممکن نشد."},
        {ApiErrorKind::Network, 0, 0, "خطا در ارتباط با سرور"},
    };
    for (const auto& [kind, status, code, text] : cases)
        EXPECT_EQ(StickerErrorParser::ToFa(ApiOutcome::Fail(kind, "x", status, {}, code)), text)
            << status << ' ' << code;
}
