#pragma once

#include "Games/Kit/StartArrow.h"

//! Shows who rolls first.
class MenschTurnPanel : public StartArrow {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit MenschTurnPanel(QObject* parent = nullptr);
    //! The game runs already.
    void Close() { object()->setActive(false); }

protected:
    void onShown() override;
    void onStopped() override;

private:
    host::Routine StartGame();

    int Turn = 0;
};
