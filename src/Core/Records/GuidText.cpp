/*
 * Draws each identifier from Qt's random UUIDs, stripped of punctuation.
 */
#include "Core/Records/GuidText.h"

#include <QUuid>

QString newGuidText() { return QUuid::createUuid().toString(QUuid::Id128); }
