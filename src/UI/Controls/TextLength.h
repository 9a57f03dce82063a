#pragma once

#include "Core/Records/Text.h"

#include <QObject>
#include <QtQml/qqmlregistration.h>

//! The most that the server takes of a text, for fields: who writes more learns it at once.
namespace TextLength {
Q_NAMESPACE
QML_ELEMENT

enum Longest {
    Name = records::LongestName,
    Bio = records::LongestBio,
    Line = records::LongestLine,
    Letter = records::LongestLetter
};
Q_ENUM_NS(Longest)
} // namespace TextLength
