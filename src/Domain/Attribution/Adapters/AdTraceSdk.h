#pragma once

#include "Domain/Attribution/Mappings/AdTraceEventMapping.h"
#include "Host/Scene/SceneComponent.h"

#include <functional>
#include <memory>

enum class AdTraceEnvironment { Sandbox, Production };
enum class AdTraceLogLevel { Verbose = 1, Debug, Info, Warn, Error, Assert, Suppress };

//! What AdTrace's server said of an event or a session.
struct AdTraceReport {
    QString callbackId, eventToken, message;
    bool willRetry = false;
};

struct AdTraceConfig {
    QString appToken;
    AdTraceEnvironment environment = AdTraceEnvironment::Sandbox;
    bool allowSuppressLogLevel = false;
    AdTraceLogLevel logLevel = AdTraceLogLevel::Info;
    bool eventBuffering = false, sendInBackground = false, launchDeferredDeeplink = true;
    QString externalDeviceId;

    //! The scene object that the calls below go through.
    QString sceneName;
    std::function<void(const AdTraceAttributionSnapshot&)> attributionChanged;
    std::function<void(const AdTraceReport&)> eventSuccess, eventFailure, sessionSuccess, sessionFailure;
    std::function<void(const QString&)> deferredDeeplink;
};

struct AdTraceEvent {
    QString token, callbackId, transactionId;
    std::optional<double> revenue;
    QString currency;
    AttributionEventMapper::Parameters callbackParameters, valueParameters;
};

struct AdTraceAdRevenue {
    QString source;
    double revenue = 0;
    QString currency, adNetwork, adUnit, placement;
    AttributionEventMapper::Parameters callbackParameters;
};

//! The client of the outside attribution service, as far as the app uses it.
class AdTraceSdk {
public:
    virtual ~AdTraceSdk() = default;
    virtual void Start(const AdTraceConfig& config) = 0;
    virtual void TrackEvent(const AdTraceEvent& event) = 0;
    virtual void TrackAdRevenue(const AdTraceAdRevenue& adRevenue) = 0;
    virtual void SetMeasurementConsent(bool granted) = 0;
    virtual void SetThirdPartySharing(bool allowed) = 0;
    virtual void SetEnabled(bool enabled) = 0;
    virtual std::optional<AdTraceAttributionSnapshot> GetAttribution() const = 0;
    virtual QString GetAdid() const = 0;
    virtual bool IsStandIn() const = 0;

    //! The one in use: at first a local recorder that says in the log that it sends nothing.
    static AdTraceSdk& current();
    static void use(std::shared_ptr<AdTraceSdk> sdk);
};

//! Keeps what it is told and sends nothing anywhere.
class RecordingAdTrace : public AdTraceSdk {
public:
    void Start(const AdTraceConfig& config) override;
    void TrackEvent(const AdTraceEvent& event) override;
    void TrackAdRevenue(const AdTraceAdRevenue& adRevenue) override;
    void SetMeasurementConsent(bool granted) override { note("measurement", granted); }
    void SetThirdPartySharing(bool allowed) override { note("sharing", allowed); }
    void SetEnabled(bool enabled) override { note("enabled", enabled); }
    std::optional<AdTraceAttributionSnapshot> GetAttribution() const override { return attribution; }
    QString GetAdid() const override { return adid; }
    bool IsStandIn() const override { return true; }

    QStringList calls; //!< the newest thousand
    std::optional<AdTraceConfig> started;
    QList<AdTraceEvent> events; //!< likewise
    QList<AdTraceAdRevenue> adRevenues;
    std::optional<AdTraceAttributionSnapshot> attribution;
    QString adid;

private:
    void note(const QString& call, bool value);
};

//! The service's place in the scene. When it isn't told to wait, its SDK starts by itself.
class AdTraceComponent : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool startManually MEMBER startManually)

public:
    using SceneComponent::SceneComponent;
    bool startManually = true;
};
