#pragma once

#include "GameLogic/TicTacToe/TicTacToeAction.h"
#include "GameLogic/TicTacToe/TikTokToeLogic.h"
#include "Referees/GameReferee.h"

namespace referees {

//! Referees tic-tac-toe by the rules model.
class TicTacToeReferee final : public GameReferee {
public:
    TicTacToeReferee(Table table, gamelogic::Random& random);

    void resign(int chair) override;
    void welcome(int user) override;
    std::optional<int> score(int chair) const override { return m_model.Players[size_t(chair)].Score; }

    const gamelogic::TikTokToeLogic& model() const { return m_model; }

protected:
    TodoEnum readyCode() const override { return TodoEnum::TicTacToe_ReadyFromClient; }
    TodoEnum questionCode() const override { return TodoEnum::TicTacToe_UpdateGameState; }
    void start() override;
    void request(const Sender& from, const ObjectForSend& message) override;
    void playFor(int chair) override;

private:
    using Action = gamelogic::TicTacToeAction;
    using Logic = gamelogic::TikTokToeLogic;

    void mark(int cell);
    Action state() const;
    void tellEnd(int winner, Action last);

    Logic m_model;
    gamelogic::Random& m_random;
    int m_marks = 0;                                         //!< in this round
    std::unique_ptr<gamelogic::TikTokToeLogicBot> m_bots[2]; //!< by mark
};

} // namespace referees
