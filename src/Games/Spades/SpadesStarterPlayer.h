#pragma once

#include "Games/Kit/StartArrow.h"

//! The opening: the arrow finds the seat that begins the first round.
class SpadesStarterPlayer : public StartArrow {
    Q_OBJECT
    QML_ELEMENT

public:
    using StartArrow::StartArrow;

protected:
    void onStarted() override;
    void onStopped() override;
};
