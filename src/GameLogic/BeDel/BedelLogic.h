#pragma once

#include "GameLogic/Random.h"

#include <array>
#include <vector>

namespace gamelogic {

class BedelLogic;
struct LogicBedelPlayer;

enum class BedelMode : int { none = -1, Pik = 0, Khesht = 1, Ghishniz = 2, Del = 3 };

struct LogicBedelCard {
    //! The points that it costs whoever takes it.
    int Points() const;

    BedelMode mode = BedelMode::none;
    int listindex = 0;                    //!< 0..51: Del, Ghishniz, Khesht, Pik, each from the two to the ace
    int Score = 0;                        //!< the rank, 1 for the two to 13 for the ace
    LogicBedelPlayer* Myplayer = nullptr; //!< none while undealt
    bool isActive = false;                //!< may be played by the rule of following suit
};
using LogicBedelCards = std::vector<LogicBedelCard*>;

struct LogicBedelPlayer {
    int index = 0;
    LogicBedelCards Cards;
    std::array<int, 4> GivePlayerCardTurn{}; //!< who gets this seat's cards at each pass turn
    int Score = 0;                           //!< points of the whole game
    int Dast = 0;                            //!< tricks won in this round
    bool isgiveCard = false;                 //!< has passed its cards
};

//! The four seats' trick, and the cards that they pass before it.
class LogicBedelTable {
public:
    static constexpr int Refused = 403;
    static constexpr int GoesOn = -1;

    explicit LogicBedelTable(BedelLogic& server) : server(server) {}

    //! Plays a card for the seat in turn: `GoesOn`, the winner's seat when it completes the trick, or
    //! `Refused`, and then nothing has changed. A new round is dealt before the call returns.
    int PutCardOnTable(int listindex);
    //! Passes three cards of the seat `index`. Returns nothing until the last seat has passed, then the new
    //! hands, thirteen indexes a seat.
    std::vector<int> Rotation3Cards(const std::vector<int>& playercardsint, int index);
    bool CheckToEndGame() const;

    int tablemode = -1;                   //!< the suit led, -1 while the table is empty
    LogicBedelCards tablecards;           //!< in the order of play
    std::array<LogicBedelCards, 4> cards; //!< passed cards by the seat that gets them
    int maxvalue = 0;                     //!< how many cards were passed in this round

private:
    int SetWinner();
    void SetScores(LogicBedelPlayer& winner) const;
    void ActiveCards(const LogicBedelCards& hand) const;
    bool CheckToEndRound();

    BedelLogic& server;
};

//! The rules of BeDel: four players, each for himself, avoid hearts (`Del`) and the queen of spades (`Pik`).
//! Whoever reaches `MaxScore` points ends the game.
class BedelLogic {
public:
    using Mode = BedelMode;

    static constexpr int OpeningCard = 13; //!< the two of Ghishniz
    static constexpr int QueenOfPik = 49;
    static constexpr int NoPassing = 3; //!< the pass turn of the rounds that start at once

    BedelLogic(int Score, Random& random);
    BedelLogic(const BedelLogic&) = delete;
    BedelLogic& operator=(const BedelLogic&) = delete;

    //! The round waits for cards to be passed.
    bool IsPassing() const;
    //! What the seat may play now by the rules for people: beyond following suit, no points in the first
    //! trick, and none led before Del is broken. Never empty for the seat in turn. `PutCardOnTable` itself
    //! only asks for the suit.
    LogicBedelCards LegalCards(int seat) const;

    std::vector<int> Getlistindex(const LogicBedelCards& cards) const;
    LogicBedelCards GetCards(const std::vector<int>& indexes);

    LogicBedelTable table{*this};
    std::array<LogicBedelPlayer, 4> Players;
    std::array<LogicBedelCard, 52> Cards;
    LogicBedelCards PlayersCards; //!< not dealt yet
    LogicBedelCards UselessCards; //!< played in this round
    int MaxScore;
    int Turn = 0;
    int GiveCardTurn = 0;
    bool FinishGame = false;
    bool GiveDel = false; //!< Del is broken: points were taken in this round

private:
    friend class LogicBedelTable;
    void CreateCards();
    void FillPlayers();
    void SetPlayersCard();
    void GiveCard(LogicBedelPlayer& Hand, int value);
    void SetPlayerTurns(LogicBedelPlayer& player);
    void RestartMatch();
    void RestartCards();
    void StartNewRound();
    void GiveTurnToOpeningCard();

    Random& random;
};

} // namespace gamelogic
