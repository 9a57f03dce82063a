#pragma once

#include "HokmeLogicBotPlayer.h"
#include "HokmeLogicTable.h"

#include <array>
#include <optional>

namespace gamelogic {

//! A game of Hokm without a screen: deck, hands, king, trump, turn, trick table and bot.
//!
//! Chairs are 0 to 3 and play passes upwards; chairs 0 and 2 are team 1. The deck is numbered suit by suit,
//! Del, Ghishniz, Khesht, Pik, each from the two to the ace.
//!
//! A round: `PostTurnTime` tells the king, `PickNormalHokme` names the trump, then `table.PutCardOnTable`
//! takes card after card. Used on one thread.
class HokmeLogic {
public:
    using CardMode = HokmeCardMode;
    static constexpr int Chairs = 4;
    static constexpr int DeckSize = 52;
    static constexpr int HandSize = 13;
    static constexpr int SarasMode = -1; //!< no trump, high cards win
    static constexpr int NarasMode = -2; //!< no trump, low cards win

    //! A new game, already dealt, that ends when a team has `Round` points. `random` must outlive it.
    HokmeLogic(int Round, Random& random);
    HokmeLogic(const HokmeLogic&) = delete;
    HokmeLogic& operator=(const HokmeLogic&) = delete;

    static bool IsCard(int listindex) { return listindex >= 0 && listindex < DeckSize; }
    static bool IsChair(int chair) { return chair >= 0 && chair < Chairs; }
    static int TeamOf(int chair) { return chair == 0 || chair == 2 ? 1 : 2; }
    static int NextChair(int chair) { return (chair + 1) % Chairs; }

    //! The first cards of each hand, chair after chair; every hand must hold that many.
    QList<int> GetPlayersCard(int value) const;
    QList<int> GetPlayersMaximomCard() const;
    static QList<int> GetCardlistindexs(const HokmeLogicCards& cards);
    QList<int> GetTableCards() const { return GetCardlistindexs(table.tablecards); }
    bool ActiveHokmePanle(int index) const { return index == KingPlayer; }

    //! The king's chair; the first call draws it.
    int PostTurnTime();
    //! Hands the crown on for a new round: a king whose team has lost gives it to the next chair.
    void SetKing();
    //! Passes the turn and marks what the new player may play.
    int SetPlayerTurn();
    //! The king's choice, once a round: a suit, `SarasMode` or `NarasMode`. Returns it.
    int PickNormalHokme(int mode);
    int Saras();
    int Naras();

    void RestartCards();
    void StartNewRound();
    void CreateCards();
    void CreatePlayers();
    void SetPlayersCard();
    void GiveCard(HokmeLogicUser& Hand, int value);

    //! The card that the bot plays for the chair to move.
    int BotPlay();

    std::array<HokmeLogicCard, DeckSize> Cards; //!< by number; everything else refers to these
    HokmeLogicTable table;
    HokmeLogicBotPlayer Bot;
    CardMode Hokme = CardMode::none; //!< the trump suit; none before the choice and without trump
    std::vector<HokmeLogicUser> Users;
    HokmeLogicCards PlayersCard;             //!< the stock
    QList<HokmeLogicHistoryMatch> Histories; //!< the tricks of the round, oldest first
    QStringList logs;
    bool isHokmePiked = false;
    bool FinishGame = false;
    bool SarasOrNaras = false; //!< the round is played without trump
    int KingPlayer = -1;
    int UserTurn = 0;
    int teamking = -1;        //!< the king's team, 1 or 2
    std::optional<int> Round; //!< points that end the game; without them it never ends

private:
    HokmeLogicCards deck();

    Random& random;
};

} // namespace gamelogic
