#pragma once

#include "Games/Backgammon/Board/BackgamonTypes.h"
#include "Games/Kit/TableWidget.h"

#include <QPointF>
#include <QQmlComponent>

class backgamon_line;
class backgamon_nut;

//! Makes the thirty checkers, brings them onto the board when play begins, and back for each new round.
class backgamon_NutCreator : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonNutCreator)
    //! The checker; its object must have a BackgamonNut.
    Q_PROPERTY(QQmlComponent* nut MEMBER Nut)
    //! Where the checkers wait for the game to begin.
    Q_PROPERTY(QPointF whiteStart MEMBER witeStartPos)
    Q_PROPERTY(QPointF blackStart MEMBER blackStartPos)

public:
    using Numbers = QList<int>;
    using TableWidget::TableWidget;

    void CreateNuts(const Numbers& lines, const Numbers& counts, const Numbers& modes);
    //! The start animation, with input blocked; it ends by giving the first move.
    host::Routine StartFor();
    Q_INVOKABLE void StartNutsMovToitsParents() { startRoutine(StartFor()); }
    bool isStarting() const { return m_isStarting; }
    //! Puts the same checkers back, onto lines that are empty.
    void SetNuts(const Numbers& lines, const Numbers& counts, const Numbers& modes);
    //! At once, for a board that is shown in the middle of a game.
    void PlaceAllNuts();

    const Numbers Nuts_Line_Data{23, 18, 16, 12, 11, 7, 5, 0};
    const Numbers Nut_Line_Value_Data{2, 5, 3, 5, 5, 3, 5, 2};
    const Numbers Nuts_Mode_Data{1, 0, 0, 1, 0, 1, 1, 0};
    QQmlComponent* Nut = nullptr;
    QPointF witeStartPos, blackStartPos;

private:
    void putOn(backgamon_line& line, backgamon_nut& nut);
    host::Routine fillLine(backgamon_line* line);

    bool m_isStarting = false;
};
