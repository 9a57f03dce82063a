#pragma once

#include "GameLogic/Uno/UnoAction.h"
#include "Platform/Rooms/Player.h"

//! Plays UNO from somewhere else, by the server's news: tries its cards until the referee takes one, or
//! draws.
class UnoRival {
public:
    UnoRival(platform::World& world, const QByteArray& device) : player(world, device) { player.game = 25; }

    void act() {
        player.acknowledge();
        for (const ObjectForSend& message : std::exchange(player.received, {}))
            if (message.code() >= TodoEnum::Uno_StartGameFromServer &&
                message.code() <= TodoEnum::Uno_ServerUpdateGameState)
                m_news = Serializer::Deserialize<Action>(message.objectData[0]);
        if (!player.room() || !platform::seats::isPlaying(*player.room())) return;
        if (!std::exchange(m_isReady, true)) return tell(TodoEnum::Uno_ReadyFromClient, {});
        const int chair = *player.present()->ChairNumber;
        if (m_news.Turn != chair) return;
        if (!std::exchange(drawsNext, false))
            for (const int card : m_news.PlayersCard.value(chair)) {
                tell(TodoEnum::Uno_ClientPlayCard, {.CardIndex = card, .SelectedTableColor = 1});
                if (!player.received.empty()) return;
            }
        tell(TodoEnum::Uno_ActionTakeCardFromClient, {});
    }

    Player player;
    bool drawsNext = false; //!< at its next turn, whatever fits

private:
    using Action = gamelogic::UnoAction;

    void tell(TodoEnum code, Action action) {
        action.RoomId = player.roomId();
        action.UserId = player.id;
        player.send(code, action, TurnObject{});
    }

    Action m_news;
    bool m_isReady = false;
};
