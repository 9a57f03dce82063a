#pragma once

#include "Core/Records/Room.h"

//! For developers: makes up the people of a Shelem room, where there is no lobby to seat them.
class ShelemVelkManagerSimulation {
public:
    //! Adds one for each of the four chairs.
    void CreatePresents();

    QList<std::shared_ptr<Present>> presents;
};
