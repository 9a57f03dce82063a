#pragma once

#include "GameLogic/Random.h"

#include <array>
#include <vector>

namespace gamelogic {

enum class SpadesCardMode : int { none = -1, Pik = 0, Khesht = 1, Ghishniz = 2, Del = 3, joker = 4 };

struct LogicSpadesCard {
    SpadesCardMode mode = SpadesCardMode::none;
    int Cardindex = 0;     //!< 0..51: Del, Ghishniz, Khesht, Pik, each from the two to the ace
    int Cardvalue = 0;     //!< 1 for the two to 13 for the ace
    int Score = 0;         //!< strength in this round: trumps above all, nothing once thrown away
    int owner = -1;        //!< the seat that got it in this round
    bool isactive = false; //!< may be played now
};
using LogicSpadesCards = std::vector<LogicSpadesCard*>;

struct LogicSpadesPlayer {
    int index = 0;
    LogicSpadesCards Cards;
    int TargetDast = 0;   //!< the tricks that the seat bid
    int Dastvalue = 0;    //!< the tricks that it won
    int IllegalValue = 0; //!< bags: tricks beyond the bids, kept from round to round
    int RoundScore = 0;   //!< of the last round that was scored
};

//! The rules of Spades: seats 0 and 2 play against 1 and 3, and spades (`Pik`) are trump.
//!
//! A round is dealt, bid, played and scored. The caller decides when a full trick is taken and when the next
//! round is dealt, so both can be seen before. A refused request returns false and changes nothing.
class SpadesLogic {
public:
    enum class Phase { Bidding, Playing, TrickFull, RoundOver, GameOver };

    static constexpr int TargetScore = 200;
    static constexpr int BagLimit = 10;

    //! Deals the first round; `starter` bids and leads first.
    SpadesLogic(int starter, Random& random);
    SpadesLogic(const SpadesLogic&) = delete;
    SpadesLogic& operator=(const SpadesLogic&) = delete;

    //! The bid of the seat in turn, 0 to 13 tricks.
    bool playerbid(int value);
    bool PlayCard(int Cardindex);
    //! Who wins the cards on the table, -1 without any.
    int TrickWinner() const;
    //! Gives the full trick to its winner and returns his seat, or -1. Scores the round with its last trick.
    int setwinner();
    //! Deals the next round, begun by the next seat.
    bool StartNewRound();
    //! Another trump than spades, until the next deal.
    void NormalHokm(SpadesCardMode mode);

    //! The seat has told its bid for this round.
    bool HasBid(int seat) const;
    LogicSpadesCards PlayableCards(int seat) const;
    //! The side that won: 0 for seats 0 and 2, 1 for the others; -1 when both ended level.
    int WinnerTeam() const;
    //! Scores the seat's round and clears its bid and tricks.
    static int SetTeamScore(LogicSpadesPlayer& player);

    std::array<LogicSpadesPlayer, 4> PlayerList;
    std::array<LogicSpadesCard, 52> PassoreCards;
    LogicSpadesCards tableCards; //!< the trick in the order of play
    SpadesCardMode TableMode = SpadesCardMode::none;
    SpadesCardMode gamehokme = SpadesCardMode::none; //!< the trump
    Phase phase = Phase::Bidding;
    int FirstPlayer;      //!< began this round
    int PlayerTurnIndex;  //!< to bid or to play
    int win = 13;         //!< tricks left in this round
    int team_1_score = 0; //!< seats 0 and 2
    int team_2_score = 0;
    bool BreakePik = false; //!< spades may be led, for the rest of the game

private:
    void SetPlayersCard();
    void checkMove();
    void ScoreRound();

    Random& random;
};

} // namespace gamelogic
