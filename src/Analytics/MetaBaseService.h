#pragma once

#include "Analytics/EventOutbox.h"
#include "Host/Scene/SceneComponent.h"

#include <memory>

//! The app's own analytics: keeps events on the device and uploads them in batches, oldest first. A batch is
//! forgotten only when the server has accepted it.
class MetaBaseService : public host::SceneComponent {
    Q_OBJECT

public:
    using SceneComponent::SceneComponent;
    //! Last, so that what others report at the app's end is still kept.
    int executionOrder() const override { return 1000; }

    qint32 maxBatchSize = 100;
    float flushInterval = 10;
    qint32 maxStoredEvents = 50000;

    //! Called once, by the analytics manager.
    void Initialize();
    void LogEvent(const QString& eventType, const QString& category = "general", const QString& action = "");
    int storedEvents() const { return m_outbox ? m_outbox->count() : 0; }

protected:
    void onPause(bool paused) override;
    void onQuit() override;

private:
    host::Routine sendInTurn();
    void tick();
    EventFlatDto CreateEvent(const QString& eventType, const QString& category, const QString& action) const;
    AnalyticsRequestFlatDto CreatePayload(const QList<EventFlatDto>& events) const;
    QCoro::Task<> SendBatch(AnalyticsRequestFlatDto payload);

    AnalyticsRequestFlatDto m_baseRequest;
    std::unique_ptr<EventOutbox> m_outbox;
    bool m_isSending = false;
    QString m_lastLogged; //!< the newest event that the log holds
};
