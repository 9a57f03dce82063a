#include "Core/Records/User.h"

#include "Core/Records/Shape.h"

#include <cmath>

double UserGameLevel::GetScore(const ::UserGameLevel& level) {
    // The exponent is one third in single precision: servers compute levels with it too. A negative number
    // has no such root.
    const qint64 experience = level.GameLevel.value_or(0);
    return experience > 0 ? std::pow(double(experience), double(1.0F / 3.0F)) : 0;
}

float UserGameLevel::GetProgressValue(double value) { return float(value - std::trunc(value)); }

void UserGameLevel::AddPlayerdGame(int value) {
    if (Played) *Played += value;
}

template const records::Shape* records::shapeOf<User>();
template const records::Shape* records::shapeOf<std::shared_ptr<User>>();
