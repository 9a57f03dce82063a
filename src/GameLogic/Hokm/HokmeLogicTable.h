#pragma once

#include "HokmeLogicCard.h"
#include "HokmeLogicHistoryMatch.h"

namespace gamelogic {

class HokmeLogic;

//! The four hands as numbers of the deck.
struct HokmeLogicPlayersData {
    HokmeLogicPlayersData() = default;
    explicit HokmeLogicPlayersData(const std::vector<HokmeLogicUser>& users);

    QList<int> Player_0_Cardindex;
    QList<int> Player_1_Cardindex;
    QList<int> Player_2_Cardindex;
    QList<int> Player_3_Cardindex;
};

//! The trick under way and the scores of a Hokm game: which cards may be played, who takes a trick, and when
//! a round and the game end.
class HokmeLogicTable {
public:
    using CardMode = HokmeCardMode;
    static constexpr int Refused = 403;

    explicit HokmeLogicTable(HokmeLogic& serverlogic) : server(serverlogic) {}

    //! Plays a card for the chair that holds it. `Refused`, and nothing changed, when it may not be played
    //! now; -1 when the trick goes on; else the chair that took the trick. That trick may also have ended the
    //! round, in which case the next one has been dealt, or the game.
    int PutCardOnTable(int listindex);
    //! Marks the cards of a hand that may be played: those of the led suit, or all without any.
    void ActiveCards(const HokmeLogicCards& Cards) const;
    //! Whether the card's holder has yet to play in the trick under way.
    bool checkrepitiveMove(const HokmeLogicCard& card) const;

    void _SetCardsIndexToHistoryMatch(const HokmeLogicCard& card);
    void _AddHistoryMatch(int WinnerPlayerIndex);
    int SetWinner();
    void DastScore(int winnerindex);
    void CheckWinRound();
    void CheackWinGame();
    void RestartMatch();

    CardMode tablemode = CardMode::none; //!< the led suit, none between tricks
    HokmeLogic& server;
    HokmeLogicPlayersData PlayersCardsData; //!< the hands after the last card played
    HokmeLogicCards tablecards;             //!< in the order played
    HokmeLogicCards uselesscards;           //!< all cards played in the round
    int team_1_dast = 0;                    //!< tricks taken in the round
    int team_2_dast = 0;
    int team_1_round = 0; //!< points of the game
    int team_2_round = 0;
    int team_win_round = -1; //!< 1 or 2 once a round has ended
    int GameDast = 7;        //!< tricks that win a round

private:
    HokmeLogicHistoryMatch tempHistoryMatch;
};

} // namespace gamelogic
