#include "App/Application.h"
#include "Core/App/VelkManager.h"
#include "Network/Api/WebApiClient/AuthSession.h"
#include "Network/Socket/Services/SocketService.h"
#include "Network/Socket/Status/SocketStatus.h"
#include "platform/Platform.h"

#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <QTemporaryDir>

//! The whole app with its own wiring: the login's tokens connect, and the status line follows the server's
//! end and return.
TEST(AppConnection, TheStatusLineFollowsTheServer) {
    const QTemporaryDir folder;
    auto server = std::make_unique<platform::Platform>(platform::Settings{.dataFolder = folder.path()});
    const quint16 port = server->port();
    qputenv("VELK_SERVER", server->address().toUtf8());

    QCoreApplication::setApplicationVersion("1.0.0"); // without one the app asks for an update first
    Application app{host::FrameLoop::Mode::Patient};
    ASSERT_TRUE(app.start());
    const auto* status = app.scenes().find<SocketStatus>();
    ASSERT_TRUE(status);

    const auto runUntil = [](const auto& condition) {
        QElapsedTimer waited;
        waited.start();
        while (!condition() && waited.elapsed() < 15'000)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 20);
        return condition();
    };
    const auto becomes = [&](SocketStatus::Kind kind) {
        return runUntil([&] { return status->kind() == kind; });
    };
    // The start logs in, and then waits for the new user's profile before it connects
    VelkManager* root = VelkManager::Instance();
    ASSERT_TRUE(runUntil([&] { return root->userData->token && root->userData->user; }));
    AuthSession::ReconnectEcho(*root, root->userData->token);
    EXPECT_TRUE(runUntil([] {
        return Network::SocketService::IsInitialized() &&
               Network::SocketService::Instance().State().IsAuthenticated();
    }));
    server.reset();
    EXPECT_TRUE(becomes(SocketStatus::Reconnecting));
    server =
        std::make_unique<platform::Platform>(platform::Settings{.port = port, .dataFolder = folder.path()});
    EXPECT_TRUE(becomes(SocketStatus::Connected));
    EXPECT_TRUE(becomes(SocketStatus::None));
    qunsetenv("VELK_SERVER");
}
