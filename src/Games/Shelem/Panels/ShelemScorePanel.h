#pragma once

#include "GameLogic/Shelem/ShelemAction.h"
#include "Games/Kit/TableWidget.h"
#include "UI/Panels/PanelBase.h"

//! The rounds so far, one row each. It opens between two rounds, and when the user wants to see it.
class ShelemScorePanel : public TableWidget, public IHardwareBackHandler {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariantList cells READ cells NOTIFY changed)
    Q_PROPERTY(bool hasBackButton MEMBER backButton NOTIFY changed)
    Q_PROPERTY(double size MEMBER m_size NOTIFY changed)

public:
    using RoundScores = gamelogic::ShelemAction::RoundScores;
    using TableWidget::TableWidget;

    //! Adds the rounds that are new.
    void CreateRoundScore(const RoundScores& roundScores);
    Q_INVOKABLE void Show(bool backBtnActivity);
    Q_INVOKABLE void Hide();

    //! What the user has opened, back closes; the game's menu lies above.
    int backOrder() const override { return 90; }
    bool TryHandleHardwareBack() override;

private:
    QVariantList cells() const { return records::listToQml(_cells).toList(); }

    QList<gamelogic::ShelemRoundScoreData> _cells;
    bool backButton = false;
    double m_size = 0;
};
