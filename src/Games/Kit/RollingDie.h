#pragma once

#include "Games/Kit/TableWidget.h"

//! A die that rolls for a moment and then shows its value.
class RollingDie : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! 0 is the blank face.
    Q_PROPERTY(int value MEMBER DiceValue NOTIFY changed)
    Q_PROPERTY(bool isRolling MEMBER m_isRolling NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! Ends when the value is there to be seen.
    host::Routine Roll(int value);
    void Clear();
    bool isRolling() const { return m_isRolling; }

    int DiceValue = 0;
    double RollTime = 0.7; //!< in seconds

private:
    bool m_isRolling = false;
};
