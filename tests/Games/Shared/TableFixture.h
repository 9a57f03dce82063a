#pragma once

#include "App/Application.h"
#include "Core/App/VelkManager.h"
#include "Core/Records/Utility.h"
#include "DevTools/Tables/PracticeTable.h"
#include "GameLogic/Random.h"
#include "Games/Kit/GameNetwork.h"
#include "Host/Input/Input.h"
#include "InputDriver.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "Network/Socket/Services/SocketService.h"
#include "QtPrinters.h"
#include "Referees/RefereedGame.h"
#include "UI/Connection/NetworkConnectionCheck.h"
#include "UI/Panels/UiManager.h"
#include "UI/Popups/PopupManager.h"

#include <gtest/gtest.h>

//! The whole app, stepped by hand, with any game's table on top of the lobby: offline as it is, or online
//! with the game's referee in place of the connection to the server.
class TableTest : public testing::Test {
protected:
    TableTest() { EXPECT_TRUE(app.start()); }

    //! Opens a table and waits until its scene is there.
    void enter(const char* game, const std::shared_ptr<Room>& room) {
        const int before = app.scenes().count();
        // The start-up finds no server here, and would ask about it at the table
        UiManager::Instance()->HideAllPanels();
        PracticeTable::enter(QString::fromLatin1(game), room);
        ASSERT_TRUE(user.waitFor([&] { return app.scenes().count() > before; }));
        // The lobby has no server here, and may have said so just before
        PopupManager::Instance()->HideAllPopups();
        // Silence costs no time
        VelkManager::Instance()->userData->user->SoundEffect = false;
        VelkManager::Instance()->userData->user->Music = false;
    }

    struct Seating {
        int seats = 4;
        int chair = 0; //!< the user's; -1 watches
        int points = 7;
        int starter = 0;
        bool isPlayedFor = false;   //!< the server moves for the user, as for everybody
        bool isAmongPeople = false; //!< the others do what the test makes them do; else they are bots
    };
    void enterOnline(int gameId, const char* game, const Seating& seating) {
        const auto room = PracticeTable::makeRoom(seating.points, seating.seats + (seating.chair < 0));
        room->GameId = gameId;
        room->GameMode = quint8(TypeRunGame::MultiplayerOnlineRealtime);
        room->StarterChairNum = quint8(seating.starter);
        const auto own = room->Presents.first();
        own->IsSeat = own->IsReady = seating.chair >= 0;
        own->ChairNumber = quint8(seating.chair >= 0 ? seating.chair : 255);
        const TypeUser kind = own->user->typeUser;
        int free = 0;
        for (const auto& bot : room->Presents.mid(1)) {
            bot->user->typeUser = seating.isAmongPeople ? kind : TypeUser::Bot;
            if (free == seating.chair) ++free;
            bot->ChairNumber = quint8(free++);
        }

        referees::Table place{.room = room};
        place.tellAll = [this](const ObjectForSend& message) { deliver(message); };
        place.tell = [this](int, const ObjectForSend& message) { deliver(message); };
        place.settle = [](const QList<GameResult::State>& states) {
            QList<GameResult> results;
            for (const GameResult::State state : states)
                results.append({.ChairNumber = quint8(results.size()), .GameState = state});
            return results;
        };
        const referees::RefereedGame* refereed = referees::RefereedGame::find(gameId);
        ASSERT_TRUE(refereed);
        if (seating.isPlayedFor) own->user->typeUser = TypeUser::Bot;
        server = refereed->make(place, random);
        own->user->typeUser = kind;
        // Nothing here waits for a connection
        if (auto* check = NetworkConnectionCheck::Instance()) check->remove();
        connection().SetState(Network::ConnectionState::Authenticated);
        enter(game, room);
        m_self = {own->UserId, seating.chair};
        join();
    }
    //! Connects the table with the server; again after the scene was opened anew.
    void join() {
        network = app.scenes().find<GameNetwork>(true);
        ASSERT_TRUE(network);
        network->peer = [this](const ObjectForSend& message) {
            if (takesRequests) server->take(m_self, message);
        };
        deliverHeld();
    }

    void deliver(const ObjectForSend& message) {
        sinceMessage = 0;
        ++messages[message.todo];
        if (isLost && isLost(message)) return;
        held.push_back(message);
        if (isConnected && network) deliverHeld();
    }
    //! What came while the connection was cut arrives all at once.
    void deliverHeld() {
        for (const ObjectForSend& message : std::exchange(held, {}))
            network->object()->component<Network::MessageIntake>()->ReceiveMessage(message);
    }
    //! The connection is lost, and comes back without the news of meanwhile.
    void loseNews(double seconds) {
        connection().SetState(Network::ConnectionState::Disconnected);
        auto before = std::exchange(isLost, [](const ObjectForSend&) { return true; });
        stepUntil([] { return false; }, seconds);
        isLost = std::move(before);
        connection().SetState(Network::ConnectionState::Authenticated);
    }
    static Network::SocketState& connection() { return Network::SocketService::Instance().State(); }
    //! Lets time pass, for the server too.
    void step(double seconds) {
        app.loop().step(seconds);
        sinceMessage += seconds;
        if (!server) return;
        m_time += seconds;
        server->advance({m_time, Utility::GetUtcNow()});
    }
    //! Steps until something holds; false when that takes longer.
    template <class Condition>
    bool stepUntil(Condition&& holds, double limit = 60, double by = 0.05) {
        for (double time = 0; time < limit; time += by) {
            if (holds()) return true;
            step(by);
        }
        return holds();
    }

    //! What the user sees at a point: the topmost item that is drawn there.
    static const QQuickItem* seenAt(QPointF point) {
        for (const QQuickItem* item : host::Input::instance()->itemsAt(point))
            if (item->flags().testFlag(QQuickItem::ItemHasContents) && item->opacity() > 0) return item;
        return nullptr;
    }

    //! Keeps what the screen shows, where $VELK_SCREENSHOTS names a folder.
    void shoot(const char* name) {
        if (const QString folder = qEnvironmentVariable("VELK_SCREENSHOTS"); !folder.isEmpty())
            user.screenshot(QStringLiteral("%1/%2.png").arg(folder, QLatin1String(name)));
    }

    //! The same on a tall phone, a short one and a tablet.
    void shootOnPhones(const char* name) {
        if (qEnvironmentVariableIsEmpty("VELK_SCREENSHOTS")) return;
        const QSize before = app.window().size();
        for (const QSize& shape : {QSize(412, 915), QSize(540, 960), QSize(768, 1024)}) {
            app.window().resize(shape);
            QCoreApplication::processEvents();
            user.wait(0.3);
            shoot(qPrintable(QStringLiteral("%1-%2").arg(QLatin1String(name)).arg(shape.width())));
        }
        app.window().resize(before);
        QCoreApplication::processEvents();
    }

    gamelogic::SeededRandom random{7};
    std::unique_ptr<referees::GameReferee> server;
    host::Ref<GameNetwork> network;
    std::map<int, int> messages; //!< from the server, by code
    std::vector<ObjectForSend> held;
    std::function<bool(const ObjectForSend&)> isLost; //!< messages that never arrive
    double sinceMessage = 0;
    bool isConnected = true, takesRequests = true;

    Application app{host::FrameLoop::Mode::ByHand};
    InputDriver user{app.window()};

private:
    referees::Sender m_self;
    double m_time = 0;
};
