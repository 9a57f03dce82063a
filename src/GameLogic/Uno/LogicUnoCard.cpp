/*
 * Works out a card from its place in the deck: index 33 has colour 33 / 13 = 2 and value 33 % 13 =
 * 7, hence "Red_7".
 */
#include "LogicUnoCard.h"

#include <QMetaEnum>

namespace gamelogic {

LogicUnoCard::LogicUnoCard(int index)
    : index(index), value(LogicUnoModes::ValueOf(index)), color(LogicUnoModes::ColorOf(index)),
      ability(LogicUnoModes::AbilityOf(value)) {
    name = QString::fromLatin1(QMetaEnum::fromType<CardColor>().valueToKey(int(color))) + u'_' +
           QString::number(value);
}

} // namespace gamelogic
