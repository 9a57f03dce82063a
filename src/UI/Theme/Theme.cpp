#include "UI/Theme/Theme.h"

#include <QFontDatabase>
#include <QLocale>
#include <QRegularExpression>

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr char16_t thousands = u'\u066C';
constexpr char16_t leftToRightMark = u'\u200E';

bool isLatinDigit(QChar c) { return c >= u'0' && c <= u'9'; }

void loadFonts() {
    static const bool loaded = [] {
        for (const char* file :
             {"fonts/NotoKufiArabic-Bold", "assets/fonts/Vazirmatn-Regular", "assets/fonts/Vazirmatn-Bold",
              "fonts/NotoSans-Regular", "fonts/NotoSans-Bold"})
            QFontDatabase::addApplicationFont(QStringLiteral(":/%1.ttf").arg(QLatin1String(file)));
        return true;
    }();
    Q_UNUSED(loaded)
}

QFont font(const QString& family, int size, bool bold) {
    loadFonts();
    QFont font(QStringList{family, QStringLiteral("Noto Sans"), QStringLiteral("Noto Color Emoji")});
    font.setPixelSize(std::max(1, size));
    font.setBold(bold);
    // The canvas is scaled as a whole, so widths must not depend on the size that is drawn
    font.setHintingPreference(QFont::PreferNoHinting);
    return font;
}

QString grouped(qint64 number) {
    QString digits = QString::number(number);
    const int first = number < 0 ? 1 : 0;
    for (int at = int(digits.size()) - 3; at > first; at -= 3)
        digits.insert(at, thousands);
    return digits;
}

} // namespace

Theme::Theme(QObject* parent) : QObject(parent) {}

const Theme& Theme::tokens() {
    static const Theme theme;
    return theme;
}

const BlockColours& Theme::colours(BlockStyle style) {
    static const QColor dark(0, 0, 0, 79);
    static const QColor light(255, 255, 255, 79);
    static const std::array<BlockColours, 10> all{{
        {0x946BF0, 0x7C4BE8, 0x5B34B8, 0xFFFFFF, dark},  // Purple
        {0x5E9E2E, 0x47801F, 0x3F7419, 0xFFFFFF, dark},  // Green
        {0xE5485F, 0xD02F48, 0x9C1F37, 0xFFFFFF, dark},  // Red
        {0x4A8CEB, 0x2A6FD0, 0x2360B5, 0xFFFFFF, dark},  // Blue
        {0xFFCF5C, 0xF5B32E, 0xC98312, 0x5A3200, light}, // Yellow
        {0xE2692A, 0xC24F12, 0xA3430F, 0xFFFFFF, dark},  // Orange
        {0x827CA2, 0x6E688C, 0x57517A, 0xFFFFFF, dark},  // Disabled
        {0x1A9E99, 0x0F7F7C, 0x0A5F64, 0xFFFFFF, dark},  // Turquoise
        {0x4A4199, 0x373079, 0x1E1B45, 0xFFFFFF, dark},  // Night
        {0xFFFDF6, 0xFFF6E3, 0xDCC79C, 0x2B2350, light}, // Ivory
    }};
    return all.at(std::clamp<size_t>(style, 0, all.size() - 1));
}

QFont Theme::bodyFont(int size, bool bold) { return font(tokens().bodyFamily, size, bold); }

QFont Theme::displayFont(const QString& text, int size) {
    if (std::any_of(text.begin(), text.end(), [](QChar c) { return c.isDigit(); }))
        return bodyFont(size, true);
    return font(QStringLiteral("Noto Kufi Arabic"), size, true);
}

QString Theme::oneLine(const QString& text) {
    const auto isBreak = [](QChar c) {
        return (c >= u'\n' && c <= u'\r') || c == QChar::LineSeparator || c == QChar::ParagraphSeparator ||
               c == QChar(0x85);
    };
    if (std::ranges::none_of(text, isBreak)) return text;
    QString line;
    for (const QChar c : text)
        if (!isBreak(c))
            line += c;
        else if (!line.endsWith(u' '))
            line += u' ';
    return line.trimmed();
}

//! Has a Latin word, which the "K" of an amount is not, and no Persian letter.
static bool isEnglish(const QString& text) {
    const auto isLatin = [](QChar c) { return c.script() == QChar::Script_Latin; };
    const auto isPersian = [](QChar c) { return c.script() == QChar::Script_Arabic; };
    const auto isWord = [&](QChar a, QChar b) { return isLatin(a) && isLatin(b); };
    return std::ranges::adjacent_find(text, isWord) != text.end() && std::ranges::none_of(text, isPersian);
}

QString Theme::persianNumbers(const QVariant& value) {
    QString text;
    if (value.typeId() == QMetaType::Double || value.typeId() == QMetaType::Float) {
        const double number = value.toDouble();
        const bool whole = std::floor(number) == number && std::abs(number) < 1e15;
        text = whole ? grouped(qint64(number)) : QString::number(number, 'f', QLocale::FloatingPointShortest);
    } else if (value.canConvert<qint64>() && value.typeId() != QMetaType::QString) {
        text = grouped(value.toLongLong());
    } else {
        text = value.toString();
        if (isEnglish(text)) return text;
    }

    for (qsizetype i = 0; i < text.size(); ++i) {
        if (isLatinDigit(text[i]))
            text[i] = QChar(char16_t(u'\u06F0' + (text[i].unicode() - u'0')));
        else if (text[i] == u',' && i > 0 && text[i - 1].isDigit() && i + 1 < text.size() &&
                 text[i + 1].isDigit())
            text[i] = thousands;
    }
    // In a line that runs right to left a leading sign would end up behind the number
    if (!text.isEmpty() && QStringView(u"+-\u2212\u00D7@").contains(text[0])) text.prepend(leftToRightMark);
    return text;
}

QString Theme::persianAmount(const QString& text) {
    static const QRegularExpression amounts(QStringLiteral("^\\s*(\\d+)(?:\\s*-\\s*(\\d+))?\\s*$"));
    const auto match = amounts.match(text);
    if (!match.hasMatch()) return persianNumbers(text);
    const qint64 first = match.captured(1).toLongLong();
    if (match.captured(2).isEmpty()) return persianNumbers(first);
    const qint64 second = match.captured(2).toLongLong();
    return persianNumbers(std::min(first, second)) + u'-' + persianNumbers(std::max(first, second));
}
