#pragma once

#include "Domain/Attribution/AttributionContracts.h"
#include "Host/Scene/Ref.h"
#include "Host/Scene/SceneComponent.h"
#include "Host/Tasks/Detach.h"

//! Makes the hub when the configuration wants that, before any bootstrap of the scene can.
class VelkAttributionAutoInstall : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    static void Install();
    int executionOrder() const override { return -1001; }

protected:
    void onCreated() override { Install(); }
};

//! Starts the hub with this build's adapters, flushes it when the app leaves or comes back, and ends it with
//! the app. There is one at a time: later ones are removed.
class VelkAttributionBootstrap : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! Off when the game calls Initialize() itself.
    Q_PROPERTY(bool initializeOnAwake MEMBER initializeOnAwake)
    Q_PROPERTY(bool persistAcrossScenes MEMBER persistAcrossScenes)
    Q_PROPERTY(bool flushOnPause MEMBER flushOnPause)
    Q_PROPERTY(bool logAvailability MEMBER logAvailability)

public:
    using SceneComponent::SceneComponent;

    static bool HasInstance() { return instance.get() != nullptr; }
    int executionOrder() const override { return -1000; }

    void Initialize();
    void ApplyConsent(const ConsentSettings& settings);
    void SetUserId(const QString& userId);
    void ClearUserId();
    void Flush();

    //! None: the settings asset.
    std::shared_ptr<const AttributionConfig> config;
    bool initializeOnAwake = true, persistAcrossScenes = true, flushOnPause = true, logAvailability = true;
    ConsentSettings initialConsent;

protected:
    void onCreated() override;
    void onPause(bool paused) override;
    void onFocus(bool focused) override;
    void onQuit() override;
    void onDestroyed() override;

private:
    using Logger = std::shared_ptr<IAttributionLogger>;
    static QCoro::Task<> InitializeCoreAsync(std::shared_ptr<const AttributionConfig> config,
                                             std::optional<ConsentSettings> consent, Logger logger,
                                             std::optional<host::Completion<>> before);
    static QCoro::Task<> closeHub(Logger logger);
    void close();
    //! Lets it run on its own; a failure becomes a line in the log.
    void runGuarded(QCoro::Task<> operation, const char* name);

    static inline host::Ref<VelkAttributionBootstrap> instance;
    //! The end of the hub before this one: only then may another write the same file.
    static inline std::optional<host::Completion<>> closing;

    Logger logger;
    std::optional<host::Completion<>> initialization;
    bool shuttingDown = false;
};
