#pragma once

#include <QString>

//! The text as StyledText that honours the log's own colour, bold and italic tags and shows everything else,
//! other markup included, as it was written.
QString logMarkupToStyledText(const QString& text);
