#pragma once

#include "Core/Records/Game.h"

#include <QCoro/QCoroTask>

//! The card that shows another user on top of everything; found among the components of the base scene.
class MiniProfileCard {
public:
    virtual ~MiniProfileCard() = default;
    virtual void ShowPanel() = 0;
    //! With a game, also the user's progress in it.
    virtual QCoro::Task<> SetData(std::shared_ptr<User> user, std::shared_ptr<Game> game) = 0;
};
