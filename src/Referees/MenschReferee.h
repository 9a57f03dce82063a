#pragma once

#include "GameLogic/Mensch/MenschAction.h"
#include "GameLogic/Mensch/MenschLogic.h"
#include "Referees/GameReferee.h"

namespace referees {

//! Referees Mensch by the rules model.
class MenschReferee final : public GameReferee {
public:
    MenschReferee(Table table, gamelogic::Random& random);

    void resign(int chair) override;
    void welcome(int user) override;

    const gamelogic::MenschLogic& model() const { return m_model; }

protected:
    TodoEnum readyCode() const override { return TodoEnum::Mencsh_ReadyFromClient; }
    void start() override;
    void request(const Sender& from, const ObjectForSend& message) override;
    void playFor(int chair) override;

private:
    using Action = gamelogic::MenschAction;

    void nextTurn(int shown);
    void roll(int chair);
    //! A nut has moved by a roll.
    void tellMove(int nut, int value);
    Action state() const;

    gamelogic::MenschLogic m_model;
};

} // namespace referees
