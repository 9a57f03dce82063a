#pragma once

#include "Analytics/GameAnalyticsSdk.h"

//! The kinds of events that only the game-analytics service knows. They go there directly, past
//! AnalyticsManager and its settings.
class AnalyticsControll {
public:
    AnalyticsControll() { GameAnalyticsSdk::current().Initialize(); }

    static void DesignEvent(const QString& name, float value) {
        GameAnalyticsSdk::current().NewValuedDesignEvent(name, value);
    }
    //! The names end with the first that is empty.
    static void ProgressionEvent(ProgressionStatus status, const QString& first, const QString& second = {},
                                 const QString& third = {}) {
        QStringList names{first};
        if (!second.isEmpty()) names << second;
        if (!second.isEmpty() && !third.isEmpty()) names << third;
        GameAnalyticsSdk::current().NewProgressionEvent(status, names);
    }
};
