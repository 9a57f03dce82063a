#pragma once

#include "GameLogic/Hokm/HokmeLogicHistoryMatch.h"
#include "Games/Kit/TableWidget.h"
#include "UI/Panels/PanelBase.h"

//! The tricks of the round so far.
class HokmeMenu : public TableWidget, public IHardwareBackHandler {
    Q_OBJECT
    QML_ELEMENT
    //! Entries with `cards`, the pictures by place on the screen, and the places `starter` and `winner`.
    Q_PROPERTY(QVariantList tricks MEMBER m_tricks NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! Shows or hides the panel. Online the tricks come a moment later.
    Q_INVOKABLE void HistoryPanelActivity(bool active);
    //! Adds the tricks that are not shown yet.
    void CreateMatch(const QList<gamelogic::HokmeLogicHistoryMatch>& list_historymatch);
    //! Adds one trick.
    void CreateMatch(const gamelogic::HokmeLogicHistoryMatch& historymatch);
    void ClearHistory();

    //! It lies above the game's menu, chat and stickers.
    int backOrder() const override { return 20; }
    bool TryHandleHardwareBack() override;

private:
    QVariantList m_tricks;
};
