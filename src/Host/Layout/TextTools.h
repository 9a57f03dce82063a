#pragma once

#include "Core/Records/Text.h"

#include <QFont>
#include <QSizeF>
#include <QString>

//! Texts. Lengths count UTF-16 units, as QString and JavaScript do.
//!
//! Qt Quick's Text takes a paragraph's direction from its first letter and honours embedding marks such as
//! U+202A with U+202C. Its `textFormat: Text.PlainText` is the one for whatever people wrote.
namespace host {

using records::cutText;

//! Characters as a reader counts them: a letter with its marks, or a whole emoji, is one.
qsizetype characterCount(const QString& text);
//! Where the first `count` characters end, in units.
qsizetype characterEnd(const QString& text, qsizetype count);

//! The text, and if it holds a Persian letter, with each paragraph set from right to left whatever it begins
//! with, for instance a Latin name. Only for showing: the marks that do it are no part of what was written.
QString rightToLeft(const QString& text);

//! The size a plain text takes without showing it, wrapped at `width` if that is given.
QSizeF measureText(const QString& text, const QFont& font, qreal width = 0);

} // namespace host
