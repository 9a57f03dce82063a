#pragma once

#include "BackgammonFixture.h"

#include "Games/Back_Gammon/backgamon_network.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "platform/Tables/BackgammonReferee.h"

//! The table with a referee in place of the connection to the server.
class OnlineBackgammonTest : public BackgammonTest {
protected:
    ~OnlineBackgammonTest() override { GameNetwork::outlet = {}; }

    //! The user's chair; -1 watches. The other players are bots.
    void openOnline(int chair, int points) {
        const auto room = PracticeTable::makeRoom(points);
        room->GameMode = quint8(TypeRunGame::MultiplayerOnlineRealtime);
        room->StarterChairNum = 1;
        const auto own = room->Presents.takeFirst();
        room->Presents.removeLast();
        own->IsSeat = chair >= 0;
        own->ChairNumber = quint8(chair >= 0 ? chair : 255);
        int free = 0;
        for (const auto& bot : room->Presents) {
            bot->user->typeUser = TypeUser::Bot;
            if (free == chair) ++free;
            bot->ChairNumber = quint8(free++);
            bot->IsSeat = bot->ChairNumber < 2;
        }
        room->Presents.prepend(own);

        platform::Table place{.room = room};
        place.tellAll = [this](const ObjectForSend& message) { deliver(message); };
        place.tell = [this](int, const ObjectForSend& message) { deliver(message); };
        place.settle = [](const QList<GameResult::State>& states) {
            return QList<GameResult>{{.ChairNumber = 0, .GameState = states[0]},
                                     {.ChairNumber = 1, .GameState = states[1]}};
        };
        referee = std::make_unique<platform::BackgammonReferee>(place, random);
        GameNetwork::outlet = [this, chair](const ObjectForSend& message) {
            EXPECT_GE(chair, 0) << "who watches sends nothing";
            referee->take(chair, message);
        };
        enter(room);
    }
    void deliver(const ObjectForSend& message) {
        sinceMessage = 0;
        ++messages[message.todo];
        held.push_back(message);
        if (isConnected) deliverHeld();
    }
    //! What came while the connection was cut arrives all at once.
    void deliverHeld() {
        for (const ObjectForSend& message : std::exchange(held, {}))
            table().network->object()->component<Network::MessageIntake>()->ReceiveMessage(message);
    }
    void step(double seconds) {
        app.loop().step(seconds);
        sinceMessage += seconds;
        referee->advance(Utility::GetUtcNow());
    }

    std::unique_ptr<platform::BackgammonReferee> referee;
    std::map<int, int> messages;
    std::vector<ObjectForSend> held;
    double sinceMessage = 0;
    bool isConnected = true;
};
