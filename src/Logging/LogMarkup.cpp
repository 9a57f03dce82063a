/*
 * Escapes the whole text first, then turns only the known log tags back into markup, so an img
 * tag, for example, stays visible text.
 */
#include "Logging/LogMarkup.h"

#include <QRegularExpression>

QString logMarkupToStyledText(const QString& text) {
    static const QRegularExpression colour("&lt;color=(#[0-9A-Fa-f]{6}|[a-z]{3,12})&gt;");
    static const QRegularExpression style("&lt;(/?[bi])&gt;");
    QString styled = text.toHtmlEscaped();
    styled.replace(colour, "<font color=\"\\1\">");
    styled.replace("&lt;/color&gt;", "</font>");
    styled.replace(style, "<\\1>");
    styled.replace('\n', "<br>");
    return styled;
}
