#pragma once

#include "Core/Records/User.h"

#include <QRandomGenerator>

namespace platform {

//! A made-up person: names, a face that fits them, register date and a line about themselves. The same
//! `random` gives the same people.
User inventPerson(int id, QRandomGenerator& random, DateTime now);

//! What a newcomer is called until they choose a name themselves, such as "a happy falcon".
QString inventNickname(QRandomGenerator& random);

} // namespace platform
