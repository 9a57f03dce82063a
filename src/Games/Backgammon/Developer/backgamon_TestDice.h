#pragma once

#include "Games/Kit/TableWidget.h"

//! For developers: fixes the dice of an offline game and changes the bot's strength.
class backgamon_TestDice : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonTestDice)
    Q_PROPERTY(QString difficulty READ difficulty NOTIFY changed)

public:
    using TableWidget::TableWidget;
    //! Both must be whole numbers; -1 is a random value.
    Q_INVOKABLE void SetDicesValues(const QString& Dice_0, const QString& Dice_1);
    //! The next strength, in the user's own turn.
    Q_INVOKABLE void SetBotDifficulty();
    QString difficulty() const;
};
