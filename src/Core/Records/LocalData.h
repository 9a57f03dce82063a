#pragma once

#include "Core/Records/Field.h"

struct LocalDataGameTutorial {
    Q_GADGET
    FIELD(int, gameId) = -1;
    FIELD(bool, seenGameInfoPanelTutorial) = false;
};

//! The ids that the support-chat service gave this user and their conversation.
struct LocalDataGoftinoData {
    Q_GADGET
    FIELD(QString, userId) = QStringLiteral("");
    FIELD(QString, chatId) = QStringLiteral("");
};

//! What the app remembers on this device, whoever is signed in.
struct LocalData {
    Q_GADGET
public:
    using GameTutorial = LocalDataGameTutorial;
    using GoftinoData = LocalDataGoftinoData;

    FIELD(QList<::LocalDataGameTutorial>, gameTutorial);
    FIELD(bool, rateUs) = false;                       //!< the user went to rate the app
    FIELD(int, rateUsLaterCounter) = 0;                //!< times the prompt was put off; -1: never ask again
    FIELD(int, rateUsGamePlayedCounter) = 0;           //!< games played, counted for the prompt
    FIELD(int, lotteryPhonePromptDisplayCount) = 0;    //!< times shown for the current lottery
    FIELD(int, lotteryPhonePromptResetLotteryId) = -1; //!< lottery for which the count last began anew
    FIELD(std::optional<::LocalDataGoftinoData>, goftinodata);
    FIELD(DateTime, serverUtcNow); //!< server time read at the last start
    FIELD(DateTime, clientUtcNow); //!< device time at that moment
    FIELD(TimeSpan, timeSpan);     //!< how far the server's clock is ahead of the device's
};
