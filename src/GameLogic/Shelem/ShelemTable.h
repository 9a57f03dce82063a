#pragma once

#include "GameLogic/Random.h"
#include "GameLogic/Shelem/ShelemAction.h"
#include "GameLogic/Shelem/ShelemTeam.h"

#include <vector>

namespace gamelogic {

class ShelemLogic;
class ShelemPlayer;

//! The tricks of a round and the scores of the game.
class ShelemTable {
public:
    ShelemTable(ShelemLogic& logic, Random& random) : _logic(logic), random(random) {}

    //! Twelve cards to each seat; the other six are for the king.
    void BroadCastCardsForStart();
    //! Lays six different cards of the king's hand aside. False, and nothing changes, for any others.
    bool RemoveSelectedExtraCards(ShelemPlayer& king, const ShelemCardIds& extraCards);
    //! The cards laid aside score for the king's team.
    void MakeExtraCardsMatch(const ShelemPlayer& king);
    void SetHokme(ShelemCard::CardType hokme);
    //! Takes a played card. The fourth ends the trick, the last trick the round, and that perhaps the game.
    void GetNewCardToTable(const ShelemCard& card);
    //! The open trick, or the last one before it has cards.
    ShelemMatch GetLastMatchData() const;
    void Reset();

    ShelemCard::CardType Hokme = ShelemCard::CardType::None; //!< trump; None until the king leads
    std::vector<ShelemCard*> kingExtraCards;
    ShelemMatch currentMatch;
    QList<ShelemMatch> matches; //!< the round's, the king's discards first
    QList<ShelemRoundScoreData> reoundScores;
    ShelemTeam team0, team1; //!< of the even and of the odd seats

private:
    void CollectingMatch();
    quint8 winnerOfMatch() const;
    int scoreOf(const ShelemCardIds& cards) const;
    void CheckFinishRound();
    void CreateShelemRoundScoreData();
    void CheckFinishGame();

    ShelemLogic& _logic;
    Random& random;
};

} // namespace gamelogic
