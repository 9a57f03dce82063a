#include "Host/Log/Log.h"
#include "Host/Scene/Scenes.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "UI/Developer/ApiHarness.h"

#include <QCoreApplication>
#include <QThread>

namespace {

//! On the developers' page that makes single calls of the sticker API.
class StickerCallsTest : public LobbyTest {
protected:
    void open() {
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        user().wait(0.5);
        user().key(Qt::Key_F2);
        ASSERT_TRUE(user().waitFor("Aids"));
        user().wait(0.3);
        user().drag({270, 900}, {270, 100}); // it is one of the last
        user().wait(1);
        ASSERT_TRUE(user().click("Sticker calls"));
        ASSERT_TRUE(user().waitFor("Test GET sticker packs"));
        listening = host::onLog([this](const host::LogEntry& entry) {
            if (QThread::currentThread() == qApp->thread()) lines << entry.text;
        });
    }
    ApiHarness& tool() { return *host::Scenes::instance()->find<ApiHarness>(true); }
    //! Makes a call and waits until the log holds the text.
    bool says(const QString& caption, const QString& text) {
        lines.clear();
        tool().run(int(tool().captions().indexOf(caption)));
        const bool isSaid = user().waitFor([&] { return lines.join(u'\n').contains(text); }, 5);
        if (!isSaid) ADD_FAILURE() << caption.toStdString() << ": " << lines.join(u'\n').toStdString();
        return isSaid;
    }

    QStringList lines;
    host::LogSubscription listening;
};

TEST_F(StickerCallsTest, AnswersAndRefusalsAreLogged) {
    open();
    ASSERT_TRUE(user().click("packId"));
    user().key(Qt::Key_End);
    user().key(Qt::Key_Backspace);
    user().type("4");
    shot("sticker-calls");
    using Settings = QList<std::pair<QString, QString>>;
    const struct {
        Settings settings;
        const char *caption, *line;
    } cases[] = {
        {{{"emoji", "  "}}, "Test GET sticker packs", "GET packs ok: count=5"},
        {{}, "Test GET sticker pack", "free=False price=250 unit=2 stickers=12"},
        {{{"stickerId", "401"}}, "Test GET sticker", "id=401 packId=4"},
        {{{"expectedMainUnitId", "3"}},
         "Test POST purchase pack",
         "expectedMainUnitId must be 1 (coin) or 2 (gem)."},
        {{{"sendExpectedPrice", "false"}, {"packId", "1"}}, "Test POST purchase pack", "errorId=2502"},
        {{}, "Test PUT favorites", "Enable allowClearFavorites to send it."},
        {{{"favoriteStickerIds", "101, 102"}}, "Test PUT favorites", "PUT favorites ok: http=200 count=2"},
        {{{"stickerId", "102"}}, "Test DELETE favorite", "DELETE favorite ok: http=200 count=1"},
        {{{"favoriteStickerIds", ""}, {"allowClearFavorites", "true"}},
         "Test PUT favorites",
         "PUT favorites ok: http=200 count=0"},
        {{}, "Test POST conversation sticker", "conversationId is required."},
        {{}, "Test POST room text", "roomId is required."},
        {{{"roomId", "99999"}}, "Test POST room sticker", "SEND room sticker failed: kind=Auth, http=403"},
        {{{"mode", " "}}, "Test GET recents", "GET recents failed: kind=Configuration, http=0"},
    };
    for (const auto& each : cases) {
        for (const auto& [name, value] : each.settings)
            EXPECT_TRUE(tool().change(name, value)) << name.toStdString();
        says(each.caption, each.line);
    }
}

} // namespace
