/*
 * Turns step tables into TutorialData and supplies the configuration that the app ships with.
 * ParseCSV splits each line with ParseCSVLine and finds values by the column names of the first
 * line, so columns may come in any order.
 */
#include "Lobby/Tutorials/TutorialData.h"

#include <QDir>

using namespace Qt::StringLiterals;

static QStringList ParseCSVLine(const QString& line) {
    QStringList values;
    QString value;
    bool isQuoted = false;
    for (const QChar character : line) {
        // Quotes only switch the meaning of commas and are dropped themselves: a, "b, c", d gives
        // three values, the second being b, c.
        if (character == u'"') {
            isQuoted = !isQuoted;
        } else if (character == u',' && !isQuoted) {
            values.append(value.trimmed());
            value.clear();
        } else {
            value.append(character);
        }
    }
    // The last value has no comma after it; an empty line thus gives one empty value.
    values.append(value.trimmed());
    return values;
}

// All but 0 and false, in any case of letters, is true. An empty value is true as well, which is
// why a missing column leaves the dialog shown.
static bool ParseBool(const QString& value) {
    return value != u"0"_s && value.compare("false"_L1, Qt::CaseInsensitive) != 0;
}

void TutorialData::ParseCSV(const QString& csvContent) {
    steps.clear();
    const QStringList lines = csvContent.split(u'\n');
    // Splitting an empty text still gives one empty line, so first() has something to return.
    QStringList columns = ParseCSVLine(lines.first());
    // A byte order mark left before the first name would keep that column from being found.
    for (QString& column : columns)
        column = column.remove(QChar(0xFEFF)).trimmed().toLower();

    for (const QString& line : lines.mid(1)) {
        if (line.trimmed().isEmpty()) continue;
        // Trimming also takes off the carriage return of Windows line ends.
        const QStringList values = ParseCSVLine(line.trimmed());
        const auto value = [&](QLatin1StringView column) {
            const auto index = columns.indexOf(column);
            // A row shorter than the header gives empty values for the columns it lacks.
            return index < 0 ? QString() : values.value(index);
        };
        steps.append({.characterName = value("charactername"_L1),
                      .dialogText = value("dialogtext"_L1),
                      .highlightObjectName = value("highlightobjectname"_L1),
                      .clickObjectName = value("clickobjectname"_L1),
                      .expressionID = value("expressionid"_L1).toInt(),
                      .dialogBoxPositionID = value("dialogboxpositionid"_L1).toInt(),
                      .characterImagePositionID = value("characterimagepositionid"_L1).toInt(),
                      .showDialogBox = ParseBool(value("showdialogbox"_L1))});
    }
}

QString CharacterData::GetExpression(int expressionID) const {
    for (const ExpressionData& expression : expressions)
        if (expression.expressionID == expressionID) return expression.sprite;
    return expressions.isEmpty() ? QString() : expressions.first().sprite;
}

TutorialConfig TutorialConfig::shipped() {
    TutorialConfig config;
    config.highLightColor = QColor(0xFF, 0xEB, 0x6E);
    config.characters = {{.characterID = u"storyteller"_s,
                          .displayName = u"قصه‌گو"_s,
                          .expressions = {{0, u"happy"_s, u"narrator/happy"_s},
                                          {1, u"point"_s, u"narrator/point"_s},
                                          {2, u"wow"_s, u"narrator/wow"_s},
                                          {3, u"think"_s, u"narrator/think"_s}}}};
    const auto tables = QDir(u":/assets/tutorials"_s).entryInfoList({u"*.csv"_s}, QDir::Files);
    // Only the last suffix is cut off: a.b.csv gets the id a.b.
    for (const QFileInfo& table : tables)
        config.tutorialFiles.append({table.completeBaseName(), table.filePath()});
    return config;
}
