#pragma once

#include <QString>
#include <QStringList>
#include <QVariantMap>

#include <memory>

enum class ProgressionStatus { Start = 1, Complete = 2, Fail = 3 };

//! The outside game-analytics service, as far as the app uses it.
class GameAnalyticsSdk {
public:
    virtual ~GameAnalyticsSdk() = default;
    virtual void SetCustomUserId(const QString& userId) = 0;
    //! May be called again.
    virtual void Initialize() = 0;
    virtual bool IsInitialized() const = 0;
    virtual bool IsStandIn() const = 0;
    virtual void NewDesignEvent(const QString& name, const QVariantMap& fields = {}) = 0;
    virtual void NewValuedDesignEvent(const QString& name, float value) = 0;
    //! `progression` has one to three names, the widest first: a game, a match of it, a round.
    virtual void NewProgressionEvent(ProgressionStatus status, const QStringList& progression) = 0;
    //! `amount` in hundredths.
    virtual void NewBusinessEvent(const QString& currency, int amount, const QString& itemType,
                                  const QString& itemId, const QString& cartType) = 0;

    //! The one in use: at first a local recorder that says in the log that it sends nothing.
    static GameAnalyticsSdk& current();
    static void use(std::shared_ptr<GameAnalyticsSdk> sdk);
};

//! Keeps what it is told and sends nothing anywhere.
class RecordingGameAnalytics : public GameAnalyticsSdk {
public:
    void SetCustomUserId(const QString& userId) override { customUserId = userId; }
    void Initialize() override;
    bool IsInitialized() const override { return initialized > 0; }
    bool IsStandIn() const override { return true; }
    void NewDesignEvent(const QString& name, const QVariantMap& fields = {}) override;
    void NewValuedDesignEvent(const QString& name, float value) override;
    void NewProgressionEvent(ProgressionStatus status, const QStringList& progression) override;
    void NewBusinessEvent(const QString& currency, int amount, const QString& itemType, const QString& itemId,
                          const QString& cartType) override;

    QString customUserId;
    int initialized = 0;
    QStringList events; //!< the newest thousand
    QVariantMap lastFields;
    QStringList purchases;    //!< "IRR 100 purchase gems Velk", likewise
    QStringList progressions; //!< "Start:Hokm:Round1", likewise
};
