#pragma once

#include "GameLogic/Backgammon/BackGamonAction.h"
#include "Platform/Rooms/Player.h"

//! Plays backgammon from somewhere else, without any rules: tries everything until the referee lets something
//! pass. It lives on the server's thread.
class BackgammonRival {
public:
    BackgammonRival(platform::World& world, const QByteArray& device) : player(world, device) {}

    //! Says that its table is there, then makes one step of its turn.
    void act() {
        player.acknowledge();
        if (!player.room() || !platform::seats::isPlaying(*player.room())) return;
        if (!std::exchange(m_isReady, true)) return tell(TodoEnum::Backgammon_ReadyFromClient, {});
        if (isDone(TodoEnum::Backgammon_PlayerAcceptDouve) ||
            isDone(TodoEnum::Backgammon_ActionTakeDiceFromClient))
            return;
        for (int die = 0; die < 8; ++die)
            for (int line = -1; line <= 24; ++line)
                if (isDone(TodoEnum::Backgammon_ActionMoveFromClient,
                           {.SelectedLineForClick = line, .SelectedDiceIndex = die}))
                    return;
        isDone(TodoEnum::Backgammon_DoneFromClient);
    }

    Player player;

private:
    using Action = gamelogic::BackGamonAction;

    void tell(TodoEnum code, Action action) {
        action.RoomId = player.roomId();
        action.UserId = player.id;
        player.send(code, action, TurnObject{});
    }
    bool isDone(TodoEnum code, const Action& action = {}) {
        tell(code, action);
        return !player.received.empty();
    }

    bool m_isReady = false;
};
