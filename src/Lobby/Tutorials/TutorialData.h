#pragma once

#include <QColor>
#include <QList>
#include <QString>

//! One line of a step table.
struct TutorialStep {
    QString characterName; //!< id or display name of the narrator; empty for none
    QString dialogText;
    QString highlightObjectName; //!< target id of what is lit up; empty for nothing
    QString clickObjectName;     //!< target id of what the user has to tap to go on; empty for nothing
    int expressionID = 0;
    int dialogBoxPositionID = 0;
    int characterImagePositionID = 0;
    bool showDialogBox = true;

    bool operator==(const TutorialStep&) const = default;
};

//! The steps of one tutorial.
struct TutorialData {
    QString tutorialID;
    QList<TutorialStep> steps;

    //! Reads a table of comma-separated values, whose first line names the columns. It never fails: what is
    //! missing or malformed leaves empty texts, zeros, and a dialog that is shown. Quotes keep commas
    //! together; no value contains a quote or a line break.
    void ParseCSV(const QString& csvContent);
};

//! A storyteller with the faces it can make.
struct CharacterData {
    struct ExpressionData {
        int expressionID = 0;
        QString expressionName; //!< for authors
        QString sprite;
    };
    QString characterID, displayName;
    QList<ExpressionData> expressions;

    //! The first picture when there is none of this id; empty when there is none at all.
    QString GetExpression(int expressionID) const;
};

//! What the tutorials are made of.
struct TutorialConfig {
    struct TutorialFile {
        QString tutorialID;
        QString csvFile;
    };
    QList<CharacterData> characters;
    QList<TutorialFile> tutorialFiles;
    QColor highLightColor{255, 235, 4};
    double typingSpeed = 0.05; //!< seconds a character
    double animationDuration = 0.3;

    //! The app's own: the storyteller, and each table among the assets under the name of its file.
    static TutorialConfig shipped();
};
