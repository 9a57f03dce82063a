#pragma once

#include "LogicUnoCard.h"

#include <QList>

#include <vector>

namespace gamelogic {

class UnoLogic;

//! The two piles, the direction of play, and what the next player has to follow.
class LogicUnoTable {
public:
    using CardColor = LogicUnoModes::CardColor;
    using CardAbility = LogicUnoModes::CardAbility;

    explicit LogicUnoTable(UnoLogic& head) : head(head) {}

    //! Plays a card; false when it may not be played now. A card that lies on the table already is accepted
    //! and stays there, unless a player claims to play it.
    bool SendCardOnTable(int cardindex, bool IsPlayerMove = false);
    void UseCardAbility(CardAbility ability);
    //! Puts the played cards back into the draw pile, all but the top one.
    void BorZadan();
    //! The seat to play draws one card, or all that it owes, which ends its turn. The cards drawn; none when
    //! the seat is not to play, or a colour has to be chosen first.
    QList<int> PlayerTakeCard(int PlayerIndex);
    //! Chooses the colour of the wild card just played and passes the turn. The colour, or -1 when none is
    //! awaited or it isn't one.
    int ChangeTableColor(CardColor new_tableColor);

    UnoLogic& head;
    int tableValue = 0;
    int tableTakeCardValue = 0;    //!< draws that the seat to play owes
    int TurnZarib = 1;             //!< direction of play: 1 or -1
    bool ChangeColorPanel = false; //!< a wild card waits for its colour; until then nobody plays or draws
    CardColor tableColor = CardColor::All;
    std::vector<LogicUnoCard*> tableCards;        //!< played, the top card last
    std::vector<LogicUnoCard*> tableStorageCards; //!< the draw pile

private:
    bool IsPlayable(const LogicUnoCard& card, bool IsPlayerMove) const;
    void Place(LogicUnoCard& card);
};

} // namespace gamelogic
