#pragma once

#include "Games/Kit/TableWidget.h"

#include <QColor>

//! For developers: fixes the dice of an offline game and changes the bot's strength.
class backgamon_TestDice : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonTestDice)
    Q_PROPERTY(bool hasBot READ hasBot NOTIFY changed)
    //! The bot's strength; a new one is typed out.
    Q_PROPERTY(QString difficulty MEMBER textBotDifficulty NOTIFY changed)
    //! Its colour, which a new one fades to.
    Q_PROPERTY(QColor colour MEMBER buttonBotDifficulty NOTIFY changed)

public:
    using TableWidget::TableWidget;
    //! Both must be whole numbers; -1 is a random value.
    Q_INVOKABLE void SetDicesValues(const QString& Dice_0, const QString& Dice_1);
    //! The next strength, in the user's own turn.
    Q_INVOKABLE void SetBotDifficulty();

    const QColor colorDifficulty_Easy{"#2E9E5B"}, colorDifficulty_Normal{"#D98A1F"},
        colorDifficulty_Hard{"#C93A4B"};
    double duration = 0.5; //!< of both changes, in seconds

protected:
    void onShown() override;

private:
    static bool hasBot();
    void show(double seconds);

    QString textBotDifficulty;
    QColor buttonBotDifficulty;
};
