#include "Games/InGame/StickerMessage.h"
#include "Games/Mafia/MafiaUIGameManager.h"
#include "Games/Mafia/Seats/MafiaUIPlayer.h"
#include "Lobby/Shared/LobbyFixture.h"

#include <QQuickItem>

using namespace Qt::StringLiterals;

//! At a table of the platform, with its bots.
class MafiaTalkTest : public LobbyTest {
protected:
    //! What a seat's bubble shows.
    static QString shown(int chair, const char* property) {
        for (const StickerMessage* bubble : StickerMessage::ofChair(chair))
            if (bubble->isInSight() && bubble->object()->isActive())
                return bubble->property(property).toString();
        return {};
    }
    void skip(double seconds) {
        server().run([&](auto& world) { world.server.clock.skip(TimeSpan::fromSeconds(seconds)); });
    }
};

TEST_F(MafiaTalkTest, BotsSayWhyAndTheUserAnswers) {
    start();
    window().resize(412, 915);
    ASSERT_NO_FATAL_FAILURE(playOnlineWithBots("مافیا"));
    ASSERT_TRUE(
        user().waitFor([] { return MafiaUIGameManager::head && MafiaUIGameManager::head->gameShown; }, 30));
    const int own = MafiaUIGameManager::head->ownerPlayer->index;

    int speaker = -1;
    ASSERT_TRUE(user().waitFor(
        [&] {
            for (int chair = 0; chair < 10; ++chair)
                if (chair != own && !shown(chair, "text").isEmpty()) speaker = chair;
            if (speaker < 0) skip(0.3);
            return speaker >= 0;
        },
        60));
    const QString words = shown(speaker, "text");
    user().wait(0.8);
    shot("mafia-talk-bot");
    EXPECT_TRUE(user().findText(words)) << words.toStdString();

    ASSERT_TRUE(user().click("chatButton"));
    user().wait(0.5);
    EXPECT_TRUE(user().findText(words));
    user().click("chatField");
    user().type(u"موافق نیستم"_s);
    ASSERT_TRUE(user().click("sendButton"));
    EXPECT_TRUE(user().waitFor([&] { return shown(own, "text") == u"موافق نیستم"_s; }));
    user().wait(0.5);
    shot("mafia-talk-chat");
}
