#pragma once

#include <QString>
#include <QStringList>

#include <memory>

//! The outside game-analytics service, as far as the app uses it.
class GameAnalyticsSdk {
public:
    virtual ~GameAnalyticsSdk() = default;
    virtual void SetCustomUserId(const QString& userId) = 0;
    //! May be called again.
    virtual void Initialize() = 0;
    virtual void NewDesignEvent(const QString& name) = 0;

    //! The one in use: at first a local recorder that says in the log that it sends nothing.
    static GameAnalyticsSdk& current();
    static void use(std::shared_ptr<GameAnalyticsSdk> sdk);
};

//! Keeps what it is told and sends nothing anywhere.
class RecordingGameAnalytics : public GameAnalyticsSdk {
public:
    void SetCustomUserId(const QString& userId) override { customUserId = userId; }
    void Initialize() override;
    void NewDesignEvent(const QString& name) override;

    QString customUserId;
    int initialized = 0;
    QStringList events; //!< the newest thousand
};
