#pragma once

#include "Core/Records/Field.h"
#include "GameLogic/Shelem/ShelemCard.h"

namespace gamelogic {

using ShelemCardIds = QList<quint8>;

//! A seat as the others may know it, and its hand.
struct ShelemPlayerData {
    Q_GADGET
public:
    enum Flag : quint8 { IsTurn = 1, IsKing = 2, IsPassBid = 4, IsTeam1 = 8 };

    FIELD(quint8, id) = 0;
    FIELD(quint8, bidValue) = 0; //!< 0: none, or passed
    FIELD(quint8, IsTurn_IsKing_IsPassBid_Team) = 0;
    FIELD(::gamelogic::ShelemCardIds, cards);
};

//! One trick, or the king's discards, which score like one.
struct ShelemMatch {
    Q_GADGET
    FIELD(::gamelogic::ShelemCard::CardType, backgroundType) = ShelemCard::CardType::None; //!< suit to follow
    FIELD(::gamelogic::ShelemCardIds, cardsPlayed);
    FIELD(quint8, score) = 0;
    FIELD(std::optional<quint8>, winnerPlayerId); //!< absent while cards are missing
};

struct ShelemRoundScoreData {
    Q_GADGET
    FIELD(int, id) = 0; //!< the round, from 0
    FIELD(int, team0PastTotalScore) = 0;
    FIELD(int, team0TotalScore) = 0;
    FIELD(int, selectedBid) = 0;
    FIELD(quint8, crownIconTeam) = 0; //!< the team that held the bid
    FIELD(int, team1PastTotalScore) = 0;
    FIELD(int, team1TotalScore) = 0;
};

//! What every Shelem message carries, in both directions. Of the members, each message fills those that it
//! needs.
struct ShelemAction {
    Q_GADGET
public:
    using PlayersData = List<ShelemPlayerData>;
    using Hands = List<ShelemCardIds>;
    using RoundScores = List<ShelemRoundScoreData>;

    FIELD(qint64, Id) = 0;
    FIELD(qint64, RoomId) = 0;
    FIELD(int, UserId) = 0;
    FIELD(std::optional<quint8>, ChairNumber);
    FIELD(quint8, gameState) = 0; //!< ShelemLogic::State after the action
    FIELD(quint8, actorId) = 0;
    FIELD(quint8, turn) = 0; //!< the seat in turn after the action
    FIELD(List<quint8>, extraCards);
    FIELD(PlayersData, playersDataBeforeAction);
    FIELD(Hands, playersCards);
    FIELD(quint8, topBidSelected) = 0; //!< in a request the bid, 0 to pass
    FIELD(quint8, actorBid) = 0;
    FIELD(bool, IsActorPass) = false;
    FIELD(quint8, king) = 0;
    FIELD(std::optional<::gamelogic::ShelemMatch>, tableMatch); //!< the last trick that holds cards
    FIELD(int, team0TotalScore) = 0;
    FIELD(int, team1TotalScore) = 0;
    FIELD(quint8, team0RoundScore) = 0; //!< the low 8 bits
    FIELD(quint8, team1RoundScore) = 0;
    FIELD(quint8, cardId) = 0;
    FIELD(std::optional<::gamelogic::ShelemCard::CardType>, hokme); //!< trump
    FIELD(RoundScores, reoundScores);
};

} // namespace gamelogic
