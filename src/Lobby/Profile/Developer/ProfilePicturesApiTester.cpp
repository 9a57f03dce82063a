/*
 * Registers three tests of the profile-picture web API with the harness: reading the gallery,
 * buying and equipping. Each test starts a coroutine that passes the API call, a label and a
 * printer for the result to the harness's make(). The purchase and equip tests take their ids from
 * the two public properties. onCreated() builds _api first, because the tests call through it.
 */
#include "Lobby/Profile/Developer/ProfilePicturesApiTester.h"

#include "Core/App/VelkManager.h"
#include "Lobby/Profile/ProfilePicturesErrorParser.h"
#include "Network/Api/WebApiClient/ProfilePicturesApi.h"

// Limits the item lines only: with 40 pictures the log says count=40 and lists items 0 to 11.
static constexpr int ShownPictures = 12;

void ProfilePicturesApiTester::onCreated() {
    setFeature("ProfilePictures", &ProfilePicturesErrorParser::ToFa);
    _api = std::make_shared<ProfilePicturesApi>(VelkManager::Instance());
    addTest("Test GET profile-pictures", "TestGet profile-pictures", [this] { return TestGet(); });
    addTest("Test POST content purchase", "TestPurchase profile-pictures", [this] { return TestPurchase(); });
    addTest("Test PUT equip profilePictureId", "TestEquip profile-pictures", [this] { return TestEquip(); });
    emit ready();
}

QCoro::Task<> ProfilePicturesApiTester::TestGet() {
    return make(_api->GetGalleryAsync(), "GET", [](const auto& result) {
        const auto& items = result.Value();
        VelkLog::Log(QStringLiteral("[ProfilePictures] GET ok: count=%1").arg(items.size()));
        for (int i = 0; i < std::min<int>(ShownPictures, int(items.size())); ++i) {
            const auto& item = items[i];
            // The two halves number their places from %1 separately, as each is filled before they
            // are joined.
            VelkLog::Log(QStringLiteral("  [%1] id=%2 name=%3 owned=%4 inMarket=%5 ")
                             .arg(text(i), text(item.id), item.name, text(item.owned), text(item.inMarket)) +
                         QStringLiteral("shopId=%1 unit=%2 price=%3 order=%4 url=%5")
                             .arg(text(item.contentShopItemId), text(item.mainUnitId), text(item.basePrice),
                                  text(item.displayOrder), item.imageUrl));
        }
    });
}

QCoro::Task<> ProfilePicturesApiTester::TestPurchase() {
    return make(_api->PurchaseAsync(contentShopItemId), "PURCHASE", [](const auto& result) {
        // The answer can be null even here; the line is then logged with empty fields.
        const auto& answer = result.Value();
        VelkLog::Log(
            QStringLiteral(
                "[ProfilePictures] PURCHASE ok: transactionId=%1 shopId=%2 price=%3 unit=%4 state=%5")
                .arg(answer ? text(answer->transactionId) : QString(),
                     answer ? text(answer->contentShopItemId) : QString(),
                     answer ? text(answer->finalPrice) : QString(),
                     answer ? text(answer->payMainUnitId) : QString(),
                     answer ? text(answer->state) : QString()));
    });
}

QCoro::Task<> ProfilePicturesApiTester::TestEquip() {
    // Captures the id as it was at the start, so editing the property during the call does not
    // change the logged one.
    return make(_api->EquipAsync(profilePictureId), "EQUIP", [id = profilePictureId](const auto&) {
        VelkLog::Log(QStringLiteral("[ProfilePictures] EQUIP ok: profilePictureId=%1").arg(id));
    });
}
