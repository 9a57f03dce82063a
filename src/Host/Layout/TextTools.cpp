/*
 * Counts characters by grapheme boundaries, marks paragraphs as right to left, and measures text
 * by laying it out without an item.
 */
#include "Host/Layout/TextTools.h"

#include <QTextBoundaryFinder>
#include <QTextLayout>

#include <algorithm>

namespace host {

qsizetype characterCount(const QString& text) {
    QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, text);
    qsizetype count = 0;
    // The finder starts at 0 and gives -1 after the end. An e with a combining accent and then an
    // a has boundaries at 2 and 3, which makes two characters.
    while (finder.toNextBoundary() > 0)
        ++count;
    return count;
}

qsizetype characterEnd(const QString& text, qsizetype count) {
    QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, text);
    // A count beyond the text gives its whole length, one of 0 or less gives 0.
    while (count-- > 0)
        if (finder.toNextBoundary() < 0) return text.size();
    return finder.position();
}

QString rightToLeft(const QString& text) {
    const auto isPersian = [](QChar c) { return c.isLetter() && c.script() == QChar::Script_Arabic; };
    if (std::ranges::none_of(text, isPersian)) return text;
    const QChar mark(0x200F);
    return mark + QString(text).replace(u'\n', QString(u'\n') + mark);
}

QSizeF measureText(const QString& text, const QFont& font, qreal width) {
    // A layout takes its text as one paragraph, in which the separator forces the line breaks.
    QTextLayout layout(QString(text).replace(u'\n', QChar::LineSeparator), font);
    layout.beginLayout();
    qreal height = 0, widest = 0;
    for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
        line.setLineWidth(width > 0 ? width : 1e6);
        height += line.height();
        widest = std::max(widest, line.naturalTextWidth());
    }
    layout.endLayout();
    return {widest, height};
}

} // namespace host
