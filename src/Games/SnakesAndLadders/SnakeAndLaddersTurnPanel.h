#pragma once

#include "Games/Kit/StartArrow.h"

//! Shows who rolls first.
class SnakeAndLaddersTurnPanel : public StartArrow {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit SnakeAndLaddersTurnPanel(QObject* parent = nullptr);
    //! The game runs already.
    void Close() { object()->setActive(false); }

protected:
    void onShown() override;
    void onStopped() override;

private:
    host::Routine CheckEndRotate();

    int Turn = 0;
};
