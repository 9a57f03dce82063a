#pragma once

#include <QString>

#include <ostream>

//! Makes failed expectations readable.
inline void PrintTo(const QString& text, std::ostream* out) {
    *out << (text.isNull() ? "null" : '"' + text.toStdString() + '"');
}
