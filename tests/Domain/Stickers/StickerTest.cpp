#include "Domain/Chat/StickerController.h"
#include "Domain/Chat/StickerImageStore.h"
#include "Domain/Conversations/ChatPageController.h"
#include "Host/Files/AppFolders.h"
#include "Host/Tasks/Detach.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Platform/Shared/Client.h"

#include <QDir>

using namespace Velk::Model::Sticker;

namespace {

constexpr int TeaHouse = 4, Animals = 5;

class StickerTest : public LobbyTest {
protected:
    void enter() {
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        own = root().userData->user->Id;
        Client phone(server());
        const int negar = phone.logIn("negar");
        chat = phone
                   .post("/api/v2/conversations/instant",
                         QStringLiteral("{\"targetUserId\":%1}").arg(own).toUtf8())
                   .as<Velk::Model::Social::ConversationDto>()
                   .Id;
        page().OpenConversation(chat, QStringLiteral("نگار ستوده"), {}, negar);
        ASSERT_TRUE(user().waitFor("openStickers"));
        user().wait(0.5);
    }
    void openSheet() {
        ASSERT_TRUE(user().click("openStickers"));
        ASSERT_TRUE(user().waitFor(QStringLiteral("stickerTab%1").arg(TeaHouse)));
        user().wait(0.5);
    }
    ChatPageController& page() { return *host::Scenes::instance()->find<ChatPageController>(true); }
    StickerController& sheet() { return *host::Scenes::instance()->find<StickerController>(true); }
    int selected() { return sheet().property("selected").toInt(); }
    QList<int> shown() {
        QList<int> ids;
        for (const QVariant& sticker : sheet().property("stickers").toList())
            ids.append(sticker.toMap()["id"].toInt());
        return ids;
    }
    void pay(platform::Unit unit, qint64 amount) {
        server().run([&](platform::World& world) { world.wallet.add(own, unit, amount, "test"); });
    }

    int own = 0;
    qint64 chat = 0;
};

TEST_F(StickerTest, APackIsBoughtAndSentAndThereAtOnceNextTime) {
    enter();
    pay(platform::Unit::Gem, 1000);
    openSheet();
    sheet().OnPackClicked(TeaHouse);
    ASSERT_TRUE(user().waitFor("sticker401"));
    user().wait(1);
    shot("34-pack");
    ASSERT_TRUE(user().click("sticker401")); // locked: leads to its pack and sends nothing
    user().wait(0.3);
    EXPECT_EQ(selected(), TeaHouse);
    ASSERT_TRUE(user().click("buyPack"));
    ASSERT_TRUE(tap("خرید"));
    ASSERT_TRUE(user().waitFor([&] { return sheet().FindPack(TeaHouse)->owned && !sheet().IsBusy(); }));
    user().wait(0.5);
    ASSERT_TRUE(user().click("sticker403"));
    ASSERT_TRUE(user().waitFor([&] { return page().messages().size() == 1; }));
    EXPECT_EQ(page().messages()[0].Sticker->stickerId, 403);
    user().wait(0.8);
    shot("34-sent");

    openSheet();
    EXPECT_EQ(selected(), StickerController::RecentsCategoryId);
    EXPECT_EQ(shown(), QList<int>{403});
    sheet().toggleFavorite(403);
    ASSERT_TRUE(user().waitFor([&] { return sheet().Favorites().size() == 1; }));
    user().wait(0.5);
    shot("34-history");

    // With a server that says nothing, all of it comes from the device
    enter();
    server().faults().add({.route = "/api/v2/sticker", .delayMs = 20000});
    openSheet();
    EXPECT_EQ(shown(), QList<int>{403});
    sheet().OnPackClicked(TeaHouse);
    EXPECT_EQ(shown().size(), 12);
    user().wait(0.5);
    shot("34-device");
    EXPECT_TRUE(sheet().FindCard(401)->usable);
}

TEST_F(StickerTest, RefusedPurchasesAndLateAnswers) {
    enter();
    openSheet();
    QList<int> errors;
    QObject::connect(&sheet(), &StickerController::OnError, &sheet(), [&](int code) { errors.append(code); });
    server().run([&](platform::World& world) {
        EXPECT_TRUE(world.wallet.spend(own, platform::Unit::Coin,
                                       world.wallet.amount(own, platform::Unit::Coin), "test"));
    });
    host::detach(sheet().PurchasePackAsync(Animals));
    ASSERT_TRUE(user().waitFor([&] { return errors == QList<int>{2504} && !sheet().IsBusy(); }));
    server().faults().add({.route = "/api/v2/sticker-packs/5/purchase", .times = 1, .status = 409});
    host::detach(sheet().PurchasePackAsync(Animals));
    ASSERT_TRUE(user().waitFor([&] { return errors == QList<int>({2504, 2510}) && !sheet().IsBusy(); }));
    host::detach(sheet().ReplaceFavoritesAsync({101, 101}));
    EXPECT_EQ(errors.last(), 2505);

    // The tab chosen last is the one that is shown, also when the other's answer comes later
    server().faults().add({.route = "/api/v2/sticker-categories/1", .times = 1, .delayMs = 800});
    sheet().OnPackClicked(StickerController::CategoryBarIdBase - 1);
    sheet().OnPackClicked(StickerController::RecentsCategoryId);
    EXPECT_FALSE(sheet().property("loading").toBool());
    user().wait(1.2);
    EXPECT_EQ(shown(), QList<int>());

    // So is the mode: "hurry" is for tables only, "sleep" for conversations
    server().faults().add({.route = "/api/v2/sticker-packs", .times = 1, .delayMs = 800});
    host::detach(sheet().SetModeAsync("game"));
    user().wait(0.1);
    host::detach(sheet().SetModeAsync(" normal "));
    user().wait(1.5);
    ASSERT_TRUE(user().waitFor([&] { return sheet().HasLoaded(); }));
    EXPECT_EQ(sheet().FindPack(2)->stickerCount, 4);
    host::detach(sheet().SetModeAsync("Game"));
    EXPECT_EQ(errors.last(), 2507);
}

TEST(StickerFiles, PicturesHaveSafeNamesAndCorruptOnesGo) {
    const struct {
        const char *url, *extension;
    } cases[] = {{"https://a.example/x/Laugh.PNG?v=2", ".png"},
                 {"https://a.example/x/laugh", ".img"},
                 {"https://a.example/x/laugh.abcdef", ".img"},
                 {"https://a.example/x.a%2Fb", ".img"},
                 {"staticimage/stickers/laugh.png", ".img"}};
    for (const auto& [url, extension] : cases) {
        const QString path = StickerImageStore::PathFor(url);
        EXPECT_TRUE(path.endsWith("/StickerImages/" + StickerImageStore::Hash(url) + extension)) << url;
    }
    EXPECT_EQ(StickerImageStore::Hash("abc"), "ba7816bf8f01cfea");
    const QString url = "staticimage/stickers/none.png";
    QDir().mkpath(host::persistentFolder() + "/StickerImages");
    QFile(StickerImageStore::PathFor(url)).open(QIODevice::WriteOnly);
    QByteArray bytes;
    EXPECT_FALSE(StickerImageStore::TryRead(url, bytes));
    EXPECT_FALSE(QFile::exists(StickerImageStore::PathFor(url)));
}

} // namespace
