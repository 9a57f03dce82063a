#pragma once

#include "GameLogic/Hokm/HokmActionForSend.h"
#include "Platform/Rooms/Player.h"

//! Plays Hokm from somewhere else, without any rules: tries one card after the other until the referee takes
//! it. It lives on the server's thread.
class HokmRival {
public:
    HokmRival(platform::World& world, const QByteArray& device) : player(world, device) { player.game = 9; }

    //! Says that its table is there, then acts when it is its turn.
    void act() {
        player.acknowledge();
        if (!player.room() || !platform::seats::isPlaying(*player.room())) return;
        if (!std::exchange(m_isReady, true)) return tell(TodoEnum::Hokm_ReadyFromClient, {});
        tell(TodoEnum::Hokm_ChooseHokmFromClient, {.Mode = 1});
        if (player.last(TodoEnum::Hokm_ConfirmHokmFromServer)) return;
        for (int card = 0; card < 52; ++card) {
            tell(TodoEnum::Hokm_ActionFromClientWasWrong, {.Cardindex = card});
            if (!player.last(TodoEnum::Hokm_ActionFromClientWasWrong)) return;
        }
    }

    Player player;

private:
    void tell(TodoEnum code, gamelogic::HokmActionForSend action) {
        action.RoomId = player.roomId();
        action.UserId = player.id;
        player.send(code, action, TurnObject{});
    }

    bool m_isReady = false;
};
