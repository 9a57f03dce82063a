#pragma once

#include "Games/Kit/TableWidget.h"
#include "Host/Motion/Tween.h"

//! The roll of one side's dice. Unless it is stopped, its end shows what was rolled.
class backgamon_DiceAnimationHandler : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonDiceAnimation)
    //! 0 for the player at the lower end, 1 for the one at the upper.
    Q_PROPERTY(int seat MEMBER seat)
    Q_PROPERTY(bool rolling READ isRolling NOTIFY changed)
    //! 0 thrown, 1 at rest.
    Q_PROPERTY(double progress MEMBER m_progress NOTIFY changed)

public:
    using TableWidget::TableWidget;

    void StartDiceAnimation();
    void OnAnimationEnd();
    //! Ends the roll, and shows no dice.
    void Stop();
    bool isRolling() const { return m_rolling; }

    int seat = 0;

private:
    double m_progress = 1;
    bool m_rolling = false;
};
