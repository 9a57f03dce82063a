#pragma once

#include "HokmeLogicHistoryMatch.h"

namespace gamelogic {

//! What every Hokm message carries, in both directions. Cards are numbers of the deck, chairs 0 to 3, team 1
//! is chairs 0 and 2. Of the members, each message fills those that it needs; the lists are always written.
struct HokmActionForSend {
    Q_GADGET
public:
    FIELD(qint64, Id) = 0;
    FIELD(qint64, RoomId) = 0;
    FIELD(int, UserId) = 0;
    FIELD(std::optional<quint8>, ChairNumber);
    FIELD(std::optional<DateTime>, ActionDateTime);
    FIELD(std::optional<int>, King); //!< the chair that chooses the trump
    FIELD(QString, Cards);
    FIELD(std::optional<int>, Mode); //!< the trump: a suit, -1 Saras, -2 Naras
    FIELD(std::optional<int>, DastTeam1);
    FIELD(std::optional<int>, DastTeam2);
    FIELD(std::optional<int>, RoundTeam1);
    FIELD(std::optional<int>, RoundTeam2);
    FIELD(std::optional<int>, Winner);    //!< who took the trick that the card completed, -1 while it is open
    FIELD(std::optional<int>, Cardindex); //!< the card played
    FIELD(QList<int>, ListCards);         //!< cards to deal, chair after chair
    FIELD(QList<int>, tableCards);        //!< the open trick, in the order played
    FIELD(QList<int>, UselessCards);      //!< all cards played in the round
    FIELD(QList<::gamelogic::HokmeLogicHistoryMatch>, Histories);
    FIELD(QList<int>, PlayersCardsCount); //!< how many of `ListCards` each chair gets
    FIELD(QList<int>, Player_0_Cardindex);
    FIELD(QList<int>, Player_1_Cardindex);
    FIELD(QList<int>, Player_2_Cardindex);
    FIELD(QList<int>, Player_3_Cardindex);
};

} // namespace gamelogic
