#pragma once

#include "Games/Backgammon/Board/backgamon_line.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "InputDriver.h"

#include <QQuickItem>

//! Taps the main button when it is on, else the first line that is lit for the user.
inline void tapAtBackgammon(InputDriver& user) {
    if (const QQuickItem* button = user.find("mainButton"); button && button->isEnabled()) {
        user.click("mainButton");
        return;
    }
    for (const backgamon_line* line : backgamon_manager::head->AllLines())
        if (line->isOffered()) return user.click(line->object());
}

//! Plays until the way out of a finished game is there; false when that takes too long.
inline bool playBackgammonToTheEnd(InputDriver& user, double pause = 0.3) {
    for (int i = 0; i < 9000; ++i) {
        if (user.find("leaveButton")) return true;
        user.wait(pause);
        tapAtBackgammon(user);
    }
    return false;
}
