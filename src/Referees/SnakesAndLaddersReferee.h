#pragma once

#include "GameLogic/SnakesAndLadders/SnakeAndLaddersAction.h"
#include "GameLogic/SnakesAndLadders/SnakeAndLaddersLogic.h"
#include "Referees/GameReferee.h"

namespace referees {

//! Referees Snakes and Ladders by the rules model.
class SnakesAndLaddersReferee final : public GameReferee {
public:
    SnakesAndLaddersReferee(Table table, gamelogic::Random& random);

    void resign(int chair) override;
    void welcome(int user) override;

    const gamelogic::SnakeAndLaddersLogic& model() const { return m_model; }

protected:
    TodoEnum readyCode() const override { return TodoEnum::SnakesAndLadders_ReadyFromClient; }
    void start() override;
    void request(const Sender& from, const ObjectForSend& message) override;
    void playFor(int chair) override;

private:
    using Action = gamelogic::SnakeAndLaddersAction;

    void roll();
    Action state();

    gamelogic::SnakeAndLaddersLogic m_model;
};

} // namespace referees
