#pragma once

#include <QString>

//! A new random identifier as 32 lower-case hexadecimal digits without separators.
QString newGuidText();
