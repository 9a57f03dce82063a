#pragma once

#include "GameLogic/Backgammon/BackGamonAction.h"
#include "GameLogic/Backgammon/BackgammonSeatPlayer.h"
#include "GameLogic/Backgammon/BackgamonLogic.h"
#include "platform/Tables/GameReferee.h"

namespace platform {

//! Referees backgammon by the rules model.
class BackgammonReferee final : public GameReferee {
public:
    BackgammonReferee(Table table, gamelogic::Random& random);

    void take(int chair, const ObjectForSend& message) override;
    void resign(int chair) override;
    void welcome(int user) override;
    void advance(DateTime now) override;

    const gamelogic::BackgamonLogic& model() const { return m_model; }

private:
    using TodoEnum = ObjectForSend::TodoEnum;
    using Action = gamelogic::BackGamonAction;
    using Lines = QList<QList<QList<int>>>;

    void start();
    //! Gives the side to move its time, which begins to run out after `delay` milliseconds.
    void beginTurn(int delay = 0);
    bool isToMove(int chair) const { return m_isStarted && !isOver() && m_model.turn == chair; }

    bool mayRoll(int chair) const;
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
    //! The round or the game may have ended. `last` carries the move that ended it.
    void tellRoundEnd(const Action& last = {});
    void tellEnd(int winner, Action last);

    void playForBot();
    bool botAcceptsDouble() const;

    Action stateOf(const Lines& lines) const;
    Action state() const { return stateOf(m_model.GetAllLinesData()); }
    ObjectForSend message(TodoEnum code, const Action& action) const;

    gamelogic::BackgamonLogic m_model;
    gamelogic::BackgammonSeatPlayer m_bot{m_model};
    int m_round = 0; //!< rounds that the players know to be over
    bool m_isBot[2] = {};
    bool m_isReady[2] = {};
    bool m_isStarted = false;
    bool m_playsForPlayer = false; //!< the mover's time is up
    TurnObject m_turn;
    DateTime m_now;
    DateTime m_deadline;  //!< of the turn, or for the players to get ready
    DateTime m_botActsAt; //!< the next step of a bot
    std::optional<DateTime>
        m_passToldAt; //!< a turn has passed by itself: to be told once the dice have rolled
};

} // namespace platform
