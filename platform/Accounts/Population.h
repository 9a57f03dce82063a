#pragma once

#include "Core/Records/User.h"

#include <QRandomGenerator>

namespace platform {

//! A made-up person: names, picture, register date and a line about themselves. The same `random` gives the
//! same people.
User inventPerson(int id, QRandomGenerator& random, DateTime now);

} // namespace platform
