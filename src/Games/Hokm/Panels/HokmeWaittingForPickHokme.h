#pragma once

#include "Games/Kit/TableWidget.h"
#include "Games/Kit/TurnClock.h"
#include "UI/Panels/PanelBase.h"

//! The panel between two rounds: the king names the trump; the others see who that is, and how the teams
//! stand. The user can also open it to look at the scores. "Own" is the team of the seat at the lower end.
class HokmeWaittingForPickHokme : public TableWidget, public IHardwareBackHandler {
    Q_OBJECT
    QML_ELEMENT
    //! The user is king, and chooses.
    Q_PROPERTY(bool choosing MEMBER ChoiceHokmeOpition NOTIFY changed)
    Q_PROPERTY(bool openedByUser MEMBER OnWithBtn NOTIFY changed)
    //! The king's place on the screen.
    Q_PROPERTY(int king MEMBER King NOTIFY changed)
    Q_PROPERTY(QString kingName MEMBER KingName NOTIFY changed)
    //! Share of the time to choose that is left; below 0 it is not limited.
    Q_PROPERTY(double time READ time NOTIFY changed)
    Q_PROPERTY(int ownRounds MEMBER Team_0_AllScore NOTIFY changed)
    Q_PROPERTY(int otherRounds MEMBER Team_1_AllScore NOTIFY changed)
    //! Points just won, 0 for none.
    Q_PROPERTY(int ownGain MEMBER Team_0_NewScore NOTIFY changed)
    Q_PROPERTY(int otherGain MEMBER Team_1_NewScore NOTIFY changed)
    Q_PROPERTY(int ownTricks MEMBER Team_0_DastNumber NOTIFY changed)
    Q_PROPERTY(int otherTricks MEMBER Team_1_DastNumber NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! Brings scores and marks up to date.
    void OnHokme();
    //! Shows the choice to the king and the waiting notice to everybody else.
    void Ask(bool isKing);
    //! Counts the time to choose down in tenths of a second, by the frame clock instead of the server's.
    host::Routine HokmeTime();
    //! Tricks of the round by chairs 0 and 2, and by chairs 1 and 3.
    void SetDasts(int team1, int team2);
    //! The new king's team has taken the last trick of the round, which the marks don't count yet.
    void CreditKing(int chair);

    // By the score button
    Q_INVOKABLE void OpenPanel();
    Q_INVOKABLE void ExitPanel();

    //! What the user has opened, back closes; the game's menu, chat and stickers lie above.
    int backOrder() const override { return 90; }
    bool TryHandleHardwareBack() override;

    bool OnWithBtn = false, ChoiceHokmeOpition = false;
    int King = 0;
    QString KingName;
    int Team_0_AllScore = 0, Team_1_AllScore = 0;
    int Team_0_NewScore = 0, Team_1_NewScore = 0;
    int Team_0_DastNumber = 0, Team_1_DastNumber = 0;

protected:
    void onHidden() override;
    void onFixedStep() override;

private:
    double time() const { return m_clock.isRunning() ? m_clock.fraction() : m_counted; }
    static bool isOwnTeam(int chair);

    TurnClock m_clock;
    double m_counted = -1; //!< the share that is left while `HokmeTime` counts
};
