#pragma once

#include "Games/Hokm/Cards/PassoreCard.h"

class CardTrick;
class HokmePlayer;

//! The middle of the table: the open trick, the card that is about to be played, and what the teams have won.
//! "Own" is the team of the seat at the lower end.
class HokmeTable : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! A card is lifted, and its place waits for it.
    Q_PROPERTY(bool waitsForCard MEMBER cardplace NOTIFY changed)
    Q_PROPERTY(int ownRounds MEMBER team_1_round NOTIFY changed)
    Q_PROPERTY(int otherRounds MEMBER team_2_round NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! The lifted card; null for none.
    PassoreCard* SelectedCard() const;
    //! Gives up a card that was about to be played.
    void CancelCardMove();
    //! Has no effect: whether a dragged card is played is decided where it is let go.
    void SetMoveCardAccess(bool /*isMove*/) {}
    //! Plays the lifted card.
    Q_INVOKABLE void Click();
    //! Shows the rounds won by chairs 0 and 2 and by chairs 1 and 3. Offline this also ends a round or the
    //! game on the screen when the rules model has ended it.
    void addScoretxt(int team1, int team2);
    //! Shows the rounds that both teams have won.
    void CheckToWinRound() { emit changed(); }
    //! Takes away what the server's table no longer has.
    void CheckUseLessCardsOnTable(const QList<int>& tableCards);
    //! After a moment the led suit is that of the rules model.
    host::Routine setwinner();

    CardTrick* trick = nullptr;
    PassoreCard::CardMode TableMode = PassoreCard::CardMode::none; //!< the led suit
    bool cardplace = false;
    int team_1_round = 0, team_2_round = 0;
    std::vector<HokmePlayer*> team_1, team_2; //!< chairs 0 and 2, chairs 1 and 3

protected:
    void onCreated() override;

private:
    void endRound();
};
