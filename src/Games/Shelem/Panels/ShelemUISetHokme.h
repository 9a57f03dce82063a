#pragma once

#include "Games/Shelem/Cards/ShelemUICard.h"
#include "Host/Motion/Tween.h"

//! The trump: its mark, and the question for it when the king leads a joker.
class ShelemUISetHokme : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! 0 to 3; -1 until it is known.
    Q_PROPERTY(int icon MEMBER icon NOTIFY changed)
    Q_PROPERTY(double iconSize MEMBER m_iconSize NOTIFY changed)
    Q_PROPERTY(bool choosing MEMBER m_isChoosing NOTIFY changed)
    Q_PROPERTY(double choiceSize MEMBER m_choiceSize NOTIFY changed)

public:
    using CardType = ShelemUICard::CardType;
    using TableWidget::TableWidget;

    void ShowHokmePanel(int actorId, int cardId);
    Q_INVOKABLE void PickHokme(int value);
    void RefreshHokme(CardType hokme);
    void ResetRound();

private:
    host::Tween grow(double& size, double from, double to, double seconds);

    int icon = -1;
    int actorId = 0, cardId = 0;
    double m_iconSize = 1, m_choiceSize = 0;
    bool m_isChoosing = false;
};
