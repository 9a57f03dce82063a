#pragma once

#include "BackgammonFixture.h"

#include "Core/Records/GameIds.h"
#include "Games/Backgammon/backgamon_network.h"
#include "Referees/BackgammonReferee.h"

//! The table with a referee in place of the connection to the server.
class OnlineBackgammonTest : public BackgammonTest {
protected:
    //! The user's chair; -1 watches. The other players are bots.
    void openOnline(int chair, int points) {
        enterOnline(GameIds::Backgammon, "Backgammon",
                    {.seats = 2, .chair = chair, .points = points, .starter = 1});
        referee = dynamic_cast<referees::BackgammonReferee*>(server.get());
    }

    referees::BackgammonReferee* referee = nullptr;
};
