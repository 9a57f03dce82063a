#pragma once

#include "Host/Scene/SceneComponent.h"

#include <QHash>

class MetaBaseService;

//! Fans each analytics event out to the sinks that are switched on: the game-analytics service and the app's
//! own uploads. Also repeats events at an interval, which measures how long something is used.
class AnalyticsManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool enableMetabase MEMBER enableMetabase)
    Q_PROPERTY(bool enableGameAnalytics MEMBER enableGameAnalytics)

public:
    using SceneComponent::SceneComponent;
    //! The first panel reports events as soon as it exists.
    int executionOrder() const override { return -290; }
    static AnalyticsManager* Instance();

    static void LogEvent(const QString& eventName);
    //! Sends the name followed by "Time1", "Time2", ... The first one after one interval of real time. A
    //! sender of the same name that still runs is replaced.
    static void StartIntervalSender(const QString& baseEventName, int maxEvents = 5,
                                    float intervalSeconds = 60);
    static void StopIntervalSender(const QString& baseEventName);

    bool enableMetabase = false;
    bool enableGameAnalytics = true;

protected:
    void onCreated() override;

private:
    host::Routine sendAtIntervals(QString baseEventName, int maxEvents, float intervalSeconds);

    QHash<QString, host::RoutineHandle> m_activeIntervalSenders;
    MetaBaseService* m_metaBaseService = nullptr;
};

//! On a game's scene: reports each minute of play.
class GamePlayTimedAnalytics : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    QString onlineBaseEvent = ":Game:Online:";
    QString offlineBaseEvent = ":Game:Offline:";
    qint32 maxEvents = 5;
    float intervalSeconds = 60;

protected:
    void onShown() override;
    void onHidden() override;

private:
    QString m_activeBaseEvent;
};
