#pragma once

#include "GameLogic/Backgammon/BackGamonAction.h"
#include "GameLogic/Backgammon/BackgammonSeatPlayer.h"
#include "GameLogic/Backgammon/BackgamonLogic.h"
#include "Referees/GameReferee.h"

namespace referees {

//! Referees backgammon by the rules model.
class BackgammonReferee final : public GameReferee {
public:
    BackgammonReferee(Table table, gamelogic::Random& random);

    void resign(int chair) override;
    void welcome(int user) override;
    std::optional<int> score(int chair) const override { return m_model.players[size_t(chair)]->Score; }

    const gamelogic::BackgamonLogic& model() const { return m_model; }

protected:
    TodoEnum readyCode() const override { return TodoEnum::Backgammon_ReadyFromClient; }
    void start() override;
    void request(const Sender& from, const ObjectForSend& message) override;
    void playFor(int chair) override;
    void onAdvance() override;

private:
    using Action = gamelogic::BackGamonAction;
    using Lines = QList<QList<QList<int>>>;

    bool mayRoll(int chair) const;
    bool mayUndo() const;
    bool mayDouble(int chair) const;
    void roll(int chair);
    void move(int chair, int line, int die);
    void done(int chair);
    void undo();
    void offerDouble(int chair);
    void answerDouble(int chair, bool accepts);

    // After a step of the model
    void tellRoll(bool byBot);
    void tellMove(int mover, int line, int die, const QList<QList<int>>& diceBefore, bool byBot);
    void tellTurn();
    void tellPass();
    //! The round or the game may have ended. `last` carries the move that ended it.
    void tellRoundEnd(const Action& last = {});
    void tellEnd(int winner, Action last);

    Action stateOf(const Lines& lines) const;
    Action state() const { return stateOf(m_model.GetAllLinesData()); }

    gamelogic::BackgamonLogic m_model;
    gamelogic::BackgammonSeatPlayer m_bot{m_model};
    int m_round = 0; //!< rounds that the players know to be over
    //! A turn has passed by itself: to be told at this time, once the dice have rolled.
    std::optional<double> m_passToldAt;
};

} // namespace referees
