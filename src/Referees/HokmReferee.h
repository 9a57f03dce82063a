#pragma once

#include "GameLogic/Hokm/HokmActionForSend.h"
#include "GameLogic/Hokm/HokmeLogic.h"
#include "Referees/GameReferee.h"

namespace referees {

//! Referees Hokm by the rules model. The room's starter chair is the first king.
class HokmReferee final : public GameReferee {
public:
    HokmReferee(Table table, gamelogic::Random& random);

    //! The other team wins.
    void resign(int chair) override;
    //! What was told of the round so far.
    void welcome(int user) override;
    std::optional<int> score(int chair) const override;

    const gamelogic::HokmeLogic& model() const { return m_model; }

protected:
    TodoEnum readyCode() const override { return TodoEnum::Hokm_ReadyFromClient; }
    TodoEnum questionCode() const override { return TodoEnum::Hokm_PlayerConnectAgain; }
    void start() override;
    void request(const Sender& from, const ObjectForSend& message) override;
    void playFor(int chair) override;

private:
    using Action = gamelogic::HokmActionForSend;

    //! The king is to name the trump. `last` carries the card that ended the round before.
    void startRound(Action last, double pause);
    void chooseTrump(int mode);
    //! False when the card may not be played.
    bool play(int card);
    void tellHistory(int user) const;
    void tellSnapshot(int user) const;
    void tellEnd(int winningTeam, const Action& last);

    Action state() const;

    gamelogic::HokmeLogic m_model;
    std::optional<int> m_trump; //!< once it has been named
    ObjectForSend m_roundStart;
    std::optional<ObjectForSend> m_trumpNews, m_lastCard;
};

} // namespace referees
