#pragma once

#include "GameLogic/Uno/UnoAction.h"
#include "GameLogic/Uno/UnoLogic.h"
#include "Referees/GameReferee.h"

namespace referees {

//! Referees UNO by the rules model. Bots play for those who leave, as long as others are left.
class UnoReferee final : public GameReferee {
public:
    UnoReferee(Table table, gamelogic::Random& random);

    void resign(int chair) override;
    void welcome(int user) override;

    const gamelogic::UnoLogic& model() const { return m_model; }

protected:
    TodoEnum readyCode() const override { return TodoEnum::Uno_ReadyFromClient; }
    TodoEnum questionCode() const override { return TodoEnum::Uno_ClientGetUpdateGame; }
    void start() override;
    void request(const Sender& from, const ObjectForSend& message) override;
    void playFor(int chair) override;

private:
    using Action = gamelogic::UnoAction;

    //! A wild card comes with its colour.
    void play(int card, std::optional<int> color);
    void draw(int chair);
    void finishGame(int winner, std::optional<int> lastCard);
    //! How the table stands.
    Action state() const;

    gamelogic::UnoLogic m_model;
};

} // namespace referees
