#pragma once

#include "Host/Scene/SceneComponent.h"
#include "Network/Socket/Core/SocketConfig.h"

#include <QCoro/QCoroTask>

class NetworkConfigAsset;

namespace Network {

//! Creates the socket service for the active server environment and runs it, first of all in each frame,
//! until the app ends. The login connects it. When a connection is given up, this starts the UI over, or
//! connects again where the user had none to lose. Lives in the base scene, once.
class SocketBootstrap : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    //! After the app root, whose settings it reads, and before everything that sends or receives.
    int executionOrder() const override { return -250; }

    //! The account is in use on another device, and no game is open that could do without it. Nothing but the
    //! user's wish takes it back.
    bool waitsForUser() const { return m_isTakenOver && !isPlayingOffline(); }
    void continueHere();

    //! That of the app root unless one is set before the object is active.
    std::shared_ptr<NetworkConfigAsset> networkConfig;
    std::shared_ptr<SocketConfigAsset> socketConfig = SocketConfigAsset::Shipped();

signals:
    //! The connection is given up, and with it the match that needed it.
    void matchLost();

protected:
    void onCreated() override;
    void onFrame() override;
    void onPause(bool paused) override;
    void onFocus(bool focused) override;
    void onQuit() override { shutDown(); }
    void onDestroyed() override { shutDown(); }

private:
    void initializeSocket();
    void probe();
    void onConnectionGivenUp();
    //! Or signs in anew, when the login has ended.
    QCoro::Task<> connectAgain();
    void startUiOver();
    static bool isPlaying();
    //! In a game that needs no server and may end first.
    static bool isPlayingOffline();
    void shutDown();

    bool m_runsService = false;  //!< not in a second bootstrap, nor after the end
    bool m_wasConnected = false; //!< this account, since the UI started
    bool m_isUiOutdated = false; //!< it starts over as soon as no game is open
    bool m_isTakenOver = false;  //!< and the user hasn't taken it back yet
};

} // namespace Network
