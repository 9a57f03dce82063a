#pragma once

#include <QColor>
#include <QEasingCurve>
#include <QFont>
#include <QObject>
#include <QVariant>
#include <QtQml/qqmlregistration.h>

//! Colours of one block style: the face from its top to its middle, the lower edge, and what stands on it.
struct BlockColours {
    QColor top;
    QColor face;
    QColor edge;
    QColor text;
    QColor shade; //!< of the copy that lies under the text and gives it depth
};

//! A design token: a constant that QML reads as `Theme.Name`.
#define TOKEN(Type, Name, ...)                                                                               \
    Q_PROPERTY(Type Name MEMBER Name CONSTANT)                                                               \
public:                                                                                                      \
    const Type Name __VA_ARGS__;

//! What all screens share: colours, block styles, type, measures and motion.
//!
//! All lengths are canvas units. The canvas is 1080 x 1920 and scaled as a whole, so a control never
//! multiplies by a scale; layouts fill whatever width the canvas has.
class Theme : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

    // Night: the grounds
    TOKEN(QColor, night950, {0x0D, 0x0B, 0x20})
    TOKEN(QColor, night900, {0x14, 0x12, 0x2B})
    TOKEN(QColor, night800, {0x1E, 0x1B, 0x45})
    TOKEN(QColor, night700, {0x2A, 0x25, 0x60})
    TOKEN(QColor, night600, {0x37, 0x30, 0x79})
    TOKEN(QColor, night500, {0x45, 0x3D, 0x91})
    TOKEN(QColor, glass, {0x22, 0x1D, 0x52, 0x99})
    TOKEN(QColor, glassBorder, {0xFF, 0xFF, 0xFF, 0x2E})
    TOKEN(QColor, well, {0x0B, 0x09, 0x22, 0x8C})
    TOKEN(QColor, wellBorder, {0xFF, 0xFF, 0xFF, 0x33})
    TOKEN(QColor, scrim, {0x0A, 0x08, 0x20, 0xB8})
    TOKEN(QColor, scrimDeep, {0x0A, 0x08, 0x20, 0xF2})
    // Text on night
    TOKEN(QColor, lilac, {0xBD, 0xB6, 0xE6})
    TOKEN(QColor, saffronLight, {0xFF, 0xD9, 0x78})
    TOKEN(QColor, turquoiseLight, {0x7B, 0xE3, 0xDA})
    TOKEN(QColor, rose, {0xFF, 0x9D, 0xAC})
    // Accents, each with its deep shade
    TOKEN(QColor, turquoise, {0x1F, 0xB6, 0xB0})
    TOKEN(QColor, turquoiseDeep, {0x0E, 0x7C, 0x80})
    TOKEN(QColor, saffron, {0xF5, 0xB3, 0x2E})
    TOKEN(QColor, saffronDeep, {0xC9, 0x83, 0x12})
    TOKEN(QColor, pomegranate, {0xD9, 0x36, 0x4F})
    TOKEN(QColor, pomegranateDeep, {0x9C, 0x1F, 0x37})
    TOKEN(QColor, pistachio, {0x7B, 0xC0, 0x43})
    TOKEN(QColor, pistachioDeep, {0x4E, 0x8A, 0x22})
    TOKEN(QColor, sky, {0x3E, 0x8B, 0xEF})
    TOKEN(QColor, skyDeep, {0x23, 0x60, 0xB5})
    TOKEN(QColor, violet, {0x8B, 0x5C, 0xF6})
    TOKEN(QColor, violetDeep, {0x5B, 0x34, 0xB8})
    TOKEN(QColor, orange, {0xF5, 0x7F, 0x3B})
    TOKEN(QColor, orangeDeep, {0xB9, 0x53, 0x17})
    // Ivory: cards, and the text on them
    TOKEN(QColor, ivory, {0xFF, 0xF6, 0xE3})
    TOKEN(QColor, ivoryTop, {0xFF, 0xFB, 0xF0})
    TOKEN(QColor, ivoryLow, {0xFF, 0xF1, 0xD6})
    TOKEN(QColor, ivoryShade, {0xEA, 0xD9, 0xB8})
    TOKEN(QColor, ivoryEdge, {0xD9, 0xC2, 0x94})
    TOKEN(QColor, cardWhite, {0xFF, 0xFD, 0xF7})
    TOKEN(QColor, ink, {0x2B, 0x23, 0x50})
    TOKEN(QColor, inkSoft, {0x6E, 0x65, 0x92})
    TOKEN(QColor, inkGold, {0x5A, 0x32, 0x00})
    TOKEN(QColor, inkBronze, {0x4A, 0x23, 0x12})
    //! Fills quiet things that lie on ivory.
    TOKEN(QColor, inkWash, {0x2B, 0x23, 0x50, 0x1C})
    //! Under white words: the user's own among others, or what is chosen. Fills as a Turquoise block does.
    TOKEN(QColor, ownTop, {0x1A, 0x9E, 0x99})
    TOKEN(QColor, own, {0x0F, 0x7F, 0x7C})
    TOKEN(QColor, ownEdge, {0x0A, 0x5F, 0x64})
    // Messages of the app
    TOKEN(QColor, success, {0x45, 0x7C, 0x1D})
    TOKEN(QColor, error, {0xC2, 0x2B, 0x46})
    TOKEN(QColor, warning, {0x9A, 0x5F, 0x06})
    TOKEN(QColor, info, {0x23, 0x60, 0xB5})
    TOKEN(QColor, message, {0x33, 0x2E, 0x57})

    // Type
    TOKEN(QString, bodyFamily, {QStringLiteral("Vazirmatn")})
    TOKEN(int, displaySize, {88})
    TOKEN(int, titleSize, {54})
    TOKEN(int, pageTitleSize, {48})
    TOKEN(int, sectionSize, {40})
    TOKEN(int, heroSize, {60})
    TOKEN(int, buttonSize, {46})
    TOKEN(int, buttonSizeMedium, {40})
    TOKEN(int, buttonSizeSmall, {34})
    TOKEN(int, nameSize, {38})
    TOKEN(int, bodySize, {36})
    TOKEN(int, secondarySize, {32})
    TOKEN(int, captionSize, {28})
    TOKEN(int, smallestSize, {26})
    //! The smallest at a table, which is as wide as the phone: on tall ones its units are smaller.
    TOKEN(int, tableSize, {29})
    TOKEN(qreal, wrappedLineHeight, {1.15})

    // Radii
    TOKEN(int, chipRadius, {26})
    TOKEN(int, inputRadius, {36})
    TOKEN(int, rowRadius, {44})
    TOKEN(int, cardRadius, {48})
    TOKEN(int, dialogRadius, {64})

    // Spacing: 8, 16, 24, 32, 48, 64 between things; these two name the page's own
    TOKEN(int, margin, {32})
    TOKEN(int, gutter, {24})
    //! The least width and height of anything that takes a touch.
    TOKEN(int, touch, {116})

    // Motion, in milliseconds
    TOKEN(int, pressTime, {60})
    TOKEN(int, releaseTime, {120})
    TOKEN(int, popupTime, {300})
    TOKEN(int, sheetTime, {300})
    TOKEN(int, tabTime, {250})
    TOKEN(int, menuItemTime, {250})
    TOKEN(int, menuItemDelay, {35})
    TOKEN(int, cardTime, {300})
    TOKEN(int, checkerTime, {200})
    TOKEN(int, glowTime, {900})
    TOKEN(int, raysTime, {24000})

public:
    //! Green is the one main action; Purple neutral; Red leave or cancel; Blue a second way; Yellow shop and
    //! rewards; Orange video or free; Turquoise selected, sit, send; Night icon buttons; Ivory on cards.
    enum BlockStyle { Purple, Green, Red, Blue, Yellow, Orange, Disabled, Turquoise, Night, Ivory };
    Q_ENUM(BlockStyle)

    explicit Theme(QObject* parent = nullptr);

    //! The same tokens for C++.
    static const Theme& tokens();
    static const BlockColours& colours(BlockStyle style);

    //! The face for everything that is read, and for every string with a digit in it.
    Q_INVOKABLE static QFont bodyFont(int size, bool bold = false);
    //! The face for titles, game names, buttons and tabs; a `text` with a digit gets the body's bold.
    Q_INVOKABLE static QFont displayFont(const QString& text, int size);

    //! How a number or a text of the app with numbers in it is shown: Persian digits, thousands apart, and a
    //! leading sign kept in front. For NumberLabel alone: what people write stays as they wrote it.
    Q_INVOKABLE static QString persianNumbers(const QVariant& value);
    //! The text without line breaks.
    Q_INVOKABLE static QString oneLine(const QString& text);
    //! An amount that comes as text, "1500", or a range of two in any order, "1500 - 900": the smaller one
    //! first and joined, so that all ranges read alike, whatever stands around them.
    Q_INVOKABLE static QString persianAmount(const QString& text);
};
