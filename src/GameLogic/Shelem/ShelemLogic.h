#pragma once

#include "GameLogic/Shelem/ShelemBidding.h"
#include "GameLogic/Shelem/ShelemTable.h"

#include <vector>

namespace gamelogic {

//! A game of Shelem without a screen: four seats, those opposite each other in one team, 54 cards.
//!
//! Each round the seats bid for the right to name the trump. The winner, the king, takes the six cards that
//! were left over, lays six aside and leads; the card, or the suit he names with a joker, becomes trump.
//! Twelve tricks follow, in which his team has to collect what he bid.
//!
//! A refused request returns false, or nothing, and changes nothing. Used on one thread.
class ShelemLogic {
public:
    enum class State : quint8 {
        WaitingForPlayers = 0,
        Bidding,
        RemoveExtraCards,
        DeclaringHokm,
        PlayingCard,
        Team0Win,
        Team1Win
    };
    static constexpr int NextSeat = 255;

    //! `random` deals and draws the first bidder; it must outlive the game.
    explicit ShelemLogic(Random& random, int scoreValueToWin = 400);
    ShelemLogic(const ShelemLogic&) = delete;
    ShelemLogic& operator=(const ShelemLogic&) = delete;

    //! Deals a round and opens its bidding. Nothing while a round runs.
    void StartBidding();
    //! A bid, or a pass (0), of the seat in turn.
    bool ChangeBidderTurn(int actor, quint8 newBid);
    //! Gives the king the six extra cards and tells which they are.
    ShelemCardIds GetExtraCards(int actor);
    //! The king lays six cards aside, those that he was given if none are named. Returns them.
    ShelemCardIds ApplyExtraCardsAndStartPlayFirstCard(int actor, ShelemCardIds extraCards);
    //! The king's first card of a round comes with the trump; later ones ignore it.
    bool PlayCard(int actorId, int cardId, std::optional<ShelemCard::CardType> hokme = {});

    bool IsFinished() const { return gameState == State::Team0Win || gameState == State::Team1Win; }
    quint8 BidValue() const { return bidManager.bid; }
    int GetKing() const; //!< its seat, or -1
    ShelemMatch GetCurrentMatch() const { return table.GetLastMatchData(); }
    QList<ShelemPlayerData> GetPlayersData() const;
    QList<ShelemCardIds> GetPlayersCards() const;
    static ShelemCardIds ConvertCardClassToByte(const std::vector<ShelemCard*>& cards);
    //! The cards of these ids; nothing when one of them is none.
    std::vector<ShelemCard*> ConvertCardByteToClass(const ShelemCardIds& ids);

    // The table moves the game on
    //! To the next seat, or to the winner of a trick.
    void ChangeTurn(int newTurn = NextSeat);
    void ResetRound();
    void Finish(State state);

    const int ScoreValueToWin;
    State gameState = State::WaitingForPlayers;
    quint8 turn = 0;
    int RoundCount = 0;              //!< finished rounds
    bool IsNeedToResetRound = false; //!< a round has ended and the next one is not dealt yet
    std::vector<ShelemCard> cards;   //!< by id
    ShelemTable table;
    ShelemBidding bidManager;
    ShelemPlayers players;

private:
    bool DeclaringHokme(std::optional<ShelemCard::CardType> hokme);
};

} // namespace gamelogic
