#pragma once

#include "Games/Kit/TableWidget.h"

//! The older score panel, from when a king's team bid for a round's 200 points. `king` is 1 or 2, his team;
//! any other changes no score.
class ScoresSpades : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int target MEMBER TargetScore NOTIFY changed)
    Q_PROPERTY(QString total1 MEMBER txt_team1 NOTIFY changed)
    Q_PROPERTY(QString total2 MEMBER txt_team2 NOTIFY changed)
    //! What the last round brought, with its sign.
    Q_PROPERTY(QString gain1 READ gain1 NOTIFY changed)
    Q_PROPERTY(QString gain2 READ gain2 NOTIFY changed)
    //! It is written in green, else in red.
    Q_PROPERTY(bool gains1 READ gains1 NOTIFY changed)
    Q_PROPERTY(bool gains2 READ gains2 NOTIFY changed)
    Q_PROPERTY(bool won MEMBER VectoryPanle NOTIFY changed)

public:
    struct Gain {
        QString text;
        bool isGreen = true;
    };
    using TableWidget::TableWidget;

    //! His team wins or loses `score`; the other gets what he has left of the round's points.
    Q_INVOKABLE void kingwin(int king, int score, bool iswin, int kingscore);
    //! He bid for all of them, `zarib` times over.
    Q_INVOKABLE void kingShelam(int king, int zarib, bool iswin);
    //! He took all of them without that bid. The new total stands in the gain's place.
    Q_INVOKABLE void kingshelemPlus(int king);
    //! Mode 1 is a gain, any other a loss.
    static void PassScore(int mode, int value, Gain& t);
    void addtoTexts();
    //! Only the first team is ever shown a victory.
    void Checkwin();

    int TargetScore = 1000, team1Score = 0, team2Score = 0;
    Gain PassScore_team1, PassScore_team2;
    QString txt_team1 = QStringLiteral("0"), txt_team2 = txt_team1;
    bool VectoryPanle = false;

private:
    void book(int king, bool iswin, int score, int others);
    QString gain1() const { return PassScore_team1.text; }
    QString gain2() const { return PassScore_team2.text; }
    bool gains1() const { return PassScore_team1.isGreen; }
    bool gains2() const { return PassScore_team2.isGreen; }
};
