#include "Core/Records/GameIds.h"
#include "Games/InGame/GamesChatManager.h"
#include "Games/InGame/StickerMessage.h"
#include "Games/Kit/Table.h"
#include "Games/Shared/TableFixture.h"

#include <QQuickItem>

using namespace Qt::StringLiterals;

//! What all tables do alike.
class EveryGameTest : public TableTest {
protected:
    void close() {
        app.scenes().unloadLast();
        server.reset();
        held.clear();
    }

    static constexpr struct Case {
        int game;
        const char* scene;
        int seats;
    } tables[] = {
        {GameIds::Backgammon, "Backgammon", 2},
        {GameIds::TicTacToe, "Dooz", 2},
        {GameIds::Hokm, "Hokm", 4},
        {GameIds::Uno, "UNO", 4},
        {GameIds::Mensch, "Mensch", 4},
        {GameIds::SnakesAndLadders, "SnakesAndLadders", 4},
        {GameIds::Mafia, "Mafia", 10},
    };
};

TEST_F(EveryGameTest, ATableThatGivesUpLeadsBackToTheMenu) {
    for (const QString& game : PracticeTable::games()) {
        SCOPED_TRACE(game.toStdString());
        UiManager::Instance()->HideAllPanels();
        PopupManager::Instance()->HideAllPopups();
        user.wait(1);
        const auto room = PracticeTable::makeRoom(3, 4);
        room->Presents.removeFirst(); // the user
        PracticeTable::enter(game, room);
        ASSERT_TRUE(user.waitFor([&] { return user.findText(QStringLiteral("این میز باز نشد")); }, 60));
        user.wait(1);
        EXPECT_EQ(app.scenes().count(), 1);
        ASSERT_TRUE(user.find("menuButton"));
    }
}

TEST_F(EveryGameTest, AMatchThatEndsEarlySaysWhy) {
    const struct {
        int game;
        const char* scene;
        Seating seating;
        QList<int> leaving;
        const char16_t* reason;
    } cases[] = {
        {GameIds::Backgammon, "Backgammon", {.seats = 2}, {1}, u"حریف بازی را ترک کرد"},
        {GameIds::TicTacToe, "Dooz", {.seats = 2, .points = 3}, {1}, u"حریف بازی را ترک کرد"},
        {GameIds::TicTacToe,
         "Dooz",
         {.seats = 2, .chair = -1},
         {1},
         u"یکی از بازیکن‌ها بازی را ترک کرد"},
        {GameIds::Hokm, "Hokm", {}, {3}, u"یکی از حریف‌ها بازی را ترک کرد"},
        {GameIds::Hokm,
         "Hokm",
         {},
         {2},
         u"یکی از بازیکن‌های تیمت بازی را ترک کرد"},
        {GameIds::Uno,
         "UNO",
         {.seats = 8},
         {1, 2, 3, 4, 5, 6, 7},
         u"بقیه‌ی بازیکن‌ها بازی را ترک کردند"},
        {GameIds::Mensch, "Mensch", {.seats = 2}, {1}, u"حریف بازی را ترک کرد"},
        {GameIds::SnakesAndLadders,
         "SnakesAndLadders",
         {.seats = 3},
         {1, 2},
         u"بقیه‌ی بازیکن‌ها بازی را ترک کردند"},
    };
    for (const auto& [game, scene, seating, leaving, reason] : cases) {
        SCOPED_TRACE(scene);
        enterOnline(game, scene, seating);
        ASSERT_TRUE(stepUntil([&] { return server->isStarted(); }));
        stepUntil([] { return false; }, 5);
        for (const int chair : leaving)
            server->resign(chair);
        ASSERT_TRUE(stepUntil([&] { return user.find("leaveButton") != nullptr; }));
        user.wait(0.5);
        shoot(qPrintable(QStringLiteral("early-%1-%2").arg(QLatin1String(scene)).arg(leaving.first())));
        const QQuickItem* text = user.find("reason");
        ASSERT_TRUE(text);
        EXPECT_EQ(text->property("text").toString(), QString::fromUtf16(reason));
        close();
    }
}

TEST_F(EveryGameTest, ATableThatOpensAfterTheEndShowsTheResult) {
    for (const auto& [game, scene, seats] : tables)
        for (const int chair : {0, -1}) {
            SCOPED_TRACE(scene + std::to_string(chair));
            isLost = [](const ObjectForSend&) { return true; };
            enterOnline(game, scene, {.seats = seats, .chair = chair, .points = 1, .isPlayedFor = true});
            for (double time = 0; !server->isOver() && time < 20'000; time += 0.25)
                server->advance({time, Utility::GetUtcNow()});
            ASSERT_TRUE(server->isOver());
            isLost = {};
            int ends = 0;
            QObject::connect(network, &GameNetwork::over, [&ends] { ++ends; });
            user.wait(3);
            // Players ask, and the server tells watchers by itself
            const int id = VelkManager::Instance()->userData->user->Id;
            if (chair < 0) server->tellHowItStands(id);
            EXPECT_TRUE(stepUntil([&] { return user.find("leaveButton") != nullptr; }));
            server->tellHowItStands(id);
            user.wait(8);
            EXPECT_EQ(ends, 1);
            shoot(qPrintable(QStringLiteral("late-%1%2").arg(QLatin1String(scene)).arg(chair)));
            EXPECT_TRUE(user.find("leaveButton"));
            close();
        }
}

TEST_F(EveryGameTest, AfterALongCutOrALostRequestTheTableAsksHowItStands) {
    for (const auto& [game, scene, seats] : tables)
        for (const int chair : {0, -1}) {
            SCOPED_TRACE(scene + std::to_string(chair));
            enterOnline(game, scene, {.seats = seats, .chair = chair});
            ASSERT_TRUE(stepUntil([&] { return server->isStarted(); }));
            stepUntil([] { return false; }, 12);
            int requests = 0;
            const auto peer = network->peer;
            network->peer = [&](const ObjectForSend& message) {
                ++requests;
                peer(message);
            };
            loseNews(2);
            EXPECT_EQ(requests, 0) << "what a short cut has held back comes by itself";
            loseNews(8);
            EXPECT_EQ(requests, 1);
            // What a player or watcher wanted has not arrived
            emit Network::SocketService::Instance().OnReliableMessagesDropped(
                {Network::ReliableDropReason::Ttl, 1});
            EXPECT_EQ(requests, 2);
            user.wait(0.5);
            EXPECT_TRUE(
                user.findText(QStringLiteral("بخشی از پیام‌ها به سرور نرسید")));
            close();
        }
}

TEST_F(EveryGameTest, WhatSomebodySaysLiesOnThePageAndAboveThePlates) {
    // As long as what is said at a seat can be
    const QString words = u"بازی خوبی بود، یک دست دیگر هم؟"_s;
    const auto resize = [this](const QSize& size) {
        app.window().resize(size);
        QCoreApplication::processEvents();
    };
    int said = 0;
    const auto say = [&](int speaker, const QString& text) {
        app.scenes().find<GamesChatManager>()->SendMessage(
            {.Id = ++said, .SenderId = speaker, .TypeId = 1, .Body = text});
    };
    const std::pair<QSize, QSize> phones[] = {{{412, 915}, {360, 640}}, {{360, 640}, {412, 915}}};
    for (const auto& [before, phone] : phones) {
        const QRectF page(QPointF(), phone);
        for (const auto& [game, scene, seats] : tables) {
            resize(before);
            enterOnline(game, scene, {.seats = game == GameIds::Uno ? 8 : seats});
            ASSERT_TRUE(stepUntil([&] { return server->isStarted(); }));
            stepUntil([] { return false; }, 12);
            for (const auto& present : Table::room()->Presents)
                say(present->UserId, u"سلام"_s);
            user.wait(3);
            resize(phone);
            for (const auto& present : Table::room()->Presents) {
                SCOPED_TRACE(testing::Message() << scene << ' ' << int(*present->ChairNumber) << " at "
                                                << phone.width() << " x " << phone.height());
                say(present->UserId, QString(words).replace(u' ', u'\n'));
                user.wait(0.8);
                const QQuickItem* text = user.findText(words);
                ASSERT_TRUE(text);
                const QQuickItem* bubble = text->parentItem();
                const QRectF place = bubble->mapRectToScene(bubble->boundingRect());
                EXPECT_TRUE(page.contains(place)) << place.left() << " to " << place.right() << ", "
                                                  << place.top() << " to " << place.bottom();
                EXPECT_FALSE(text->property("truncated").toBool());
                const QQuickItem* seat =
                    StickerMessage::ofChair(*present->ChairNumber).front()->object()->parentItem();
                const QRectF face = seat->mapRectToScene(seat->boundingRect());
                EXPECT_LT(place.top(), face.center().y());
                EXPECT_GT(place.bottom(), face.center().y());
                EXPECT_LT(
                    std::min(std::abs(place.left() - face.right()), std::abs(face.left() - place.right())),
                    12);
                const QRectF inner = place.adjusted(12, 6, -12, -6);
                for (const QPointF& point : {inner.topLeft(), inner.topRight(), inner.bottomLeft(),
                                             inner.bottomRight(), inner.center()}) {
                    const QQuickItem* seen = seenAt(point);
                    ASSERT_TRUE(seen);
                    EXPECT_TRUE(seen == bubble || bubble->isAncestorOf(seen))
                        << seen->metaObject()->className() << " lies above";
                }
                shoot(qPrintable(QStringLiteral("said-%1-%2-%3")
                                     .arg(QLatin1String(scene))
                                     .arg(*present->ChairNumber)
                                     .arg(phone.width())));
                user.wait(2.5);
            }
            ASSERT_TRUE(user.click("chatButton"));
            user.wait(0.4);
            ASSERT_TRUE(user.click("chatField"));
            user.type(words);
            EXPECT_EQ(user.find("chatField")->property("text").toString(), words);
            ASSERT_TRUE(user.click("sendButton"));
            EXPECT_EQ(user.find("chatField")->property("text").toString(), QString()) << "sent";
            user.key(Qt::Key_Escape);
            user.wait(0.4);
            ASSERT_TRUE(user.click("stickerButton"));
            user.wait(0.4);
            ASSERT_TRUE(user.click("sticker2"));
            user.wait(0.8);
            const QQuickItem* bubble = user.find("speech0");
            ASSERT_TRUE(bubble);
            EXPECT_TRUE(page.contains(bubble->mapRectToScene(bubble->boundingRect())));
            if (game != GameIds::Mafia) { // where a tap on a face also marks
                const QQuickItem* face = StickerMessage::ofChair(1).front()->object()->parentItem();
                user.click(face->mapToScene({face->width() / 2, face->height() / 2}));
                user.wait(0.6);
                EXPECT_TRUE(user.click("closeCard"));
            }
            close();
        }
    }
}

TEST_F(EveryGameTest, EverythingInTheMenuWorksAtEveryTable) {
    const auto tap = [&](const QString& text) {
        user.wait(0.4);
        QQuickItem* line = user.findText(text);
        ASSERT_TRUE(line) << text.toStdString();
        user.click(line);
        user.wait(0.4);
    };
    PracticeTable::makeRoom(1, 2); // brings the user
    Table::ownUser()->Music = Table::ownUser()->SoundEffect = false;
    for (const QString& game : PracticeTable::games()) {
        SCOPED_TRACE(game.toStdString());
        const auto online = std::ranges::find_if(
            tables, [&](const Case& table) { return game == QLatin1String(table.scene); });
        if (online != std::end(tables))
            enterOnline(online->game, online->scene, {.seats = online->seats});
        else
            enter(qPrintable(game), PracticeTable::makeRoom(3, 4));
        stepUntil([] { return false; }, 8);

        ASSERT_TRUE(user.click("menuButton"));
        for (const bool isOn : {true, false}) {
            tap(u"موسیقی"_s);
            EXPECT_EQ(Table::ownUser()->Music, isOn);
            tap(u"صداها"_s);
            EXPECT_EQ(Table::ownUser()->SoundEffect, isOn);
        }
        tap(u"گزارش مشکل"_s);
        EXPECT_TRUE(user.findText(u"مشکل در کدام بازی بود؟"_s));
        user.key(Qt::Key_Escape);
        user.wait(0.5);
        EXPECT_FALSE(user.findText(u"مشکل در کدام بازی بود؟"_s));

        ASSERT_TRUE(user.click("menuButton"));
        tap(u"خروج از بازی"_s);
        tap(u"ماندن"_s);
        EXPECT_EQ(app.scenes().count(), 2);
        ASSERT_TRUE(user.click("menuButton"));
        tap(u"خروج از بازی"_s);
        tap(u"خروج"_s);
        EXPECT_EQ(app.scenes().count(), 1);
        server.reset();
        held.clear();
    }
}
