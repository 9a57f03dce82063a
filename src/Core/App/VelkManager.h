#pragma once

#include "Core/App/LobbyUi.h"
#include "Core/App/SceneManage.h"
#include "Core/App/ServiceFactories.h"
#include "Core/Records/Response.h"
#include "Core/Records/UserData.h"
#include "Core/Records/VelkRelease.h"
#include "Host/Scene/SceneComponent.h"

#include <QCoro/QCoroTask>

//! The app's root and service locator: one instance lives in the base scene, is reached from everywhere as
//! `VelkManager::Instance()` and holds the shared services. It makes each of them once, in a fixed order, and
//! never replaces them. When that fails, `startFailed` tells the base scene to show its error screen.
class VelkManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(host::SceneComponent* uiManager READ uiManagerComponent WRITE setUiManagerComponent)
    Q_PROPERTY(host::SceneComponent* soundManager MEMBER soundManager)
    Q_PROPERTY(host::SceneComponent* adiveryManager MEMBER adiveryManager)
    Q_PROPERTY(host::SceneObject* uiRootObject READ uiRootObject WRITE setUiRootObject)
    Q_PROPERTY(host::SceneObject* mainCamera MEMBER m_mainCamera)
    Q_PROPERTY(bool startFailed READ startFailed NOTIFY startFailedChanged)

public:
    explicit VelkManager(QObject* parent = nullptr);
    ~VelkManager() override;
    //! Before the panels, which use its services as soon as they are shown.
    int executionOrder() const override { return -300; }

    //! The living instance; before its creation ran, the one found in the loaded scenes.
    static VelkManager* Instance();

    //! Sets the analytics user when there is one, and starts the analytics SDK.
    void GameAnalyticsStart(const QString& userid = {});

    bool startFailed() const { return m_startFailed; }
    host::SceneComponent* uiManagerComponent() const { return uiManager.get(); }
    void setUiManagerComponent(host::SceneComponent* component) {
        uiManager = qobject_cast<LobbyUi*>(component);
    }
    host::SceneObject* uiRootObject() const { return SceneManage->UIRootObject; }
    void setUiRootObject(host::SceneObject* object) { SceneManage->UIRootObject = object; }

    // wired in the base scene
    LobbyUiRef uiManager;
    QPointer<host::SceneComponent> soundManager;
    QPointer<host::SceneComponent> adiveryManager;
    std::shared_ptr<::SceneManage> SceneManage;
    std::shared_ptr<NetworkConfigAsset> networkConfig;
    std::shared_ptr<UserData> userData;
    VelkRelease velkRelease;
    Response responce;

    // made at creation
    std::shared_ptr<GamesManager> gamesManager;
    std::shared_ptr<FileManagerController> fileManagerController;
    std::shared_ptr<Network::SocketController> socketController;
    std::shared_ptr<SocketConnection> socketConnection;
    std::shared_ptr<VelkLocalization> velkLocalization;
    std::shared_ptr<UserApi> userApi;
    std::shared_ptr<GameApi> gameApi;
    std::shared_ptr<RoomApi> roomApi;
    std::shared_ptr<TicketMessageApi> ticketMessageApi;
    std::shared_ptr<FriendApi> friendApi;
    std::shared_ptr<InviteApi> inviteApi;
    std::shared_ptr<TokenApi> tokenApi;
    std::shared_ptr<AppApi> appApi;
    std::shared_ptr<BotApi> botApi;
    std::shared_ptr<VelkApi> velkApi;

    List<Bot> BotList;
    qint32 SelectedLanguageByUser = -1; //!< index of the locale that the user chose

    //! What makes the services; the shipped ones unless a test sets its own before the object is active.
    ServiceFactories factories;

signals:
    void startFailedChanged();

protected:
    void onCreated() override;
    void onPause(bool paused) override;
    void onQuit() override;
    void onDestroyed() override;

private:
    bool CreatorFactory();
    bool ValidateDependencies();
    void ShowDependencyErrorUI();
    void fail(const QString& text);

    QPointer<host::SceneObject> m_mainCamera;
    bool m_startFailed = false;
};

//! The id of the signed-in user; 0 while there is none.
int ownUserId();
