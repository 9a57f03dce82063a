#include "Core/App/Application.h"
#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Network/Api/WebApiClient/AuthSession.h"
#include "Network/Api/WebApiClient/TokenApi.h"
#include "Network/Socket/Status/SocketStatus.h"
#include "platform/Platform.h"

#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <QTemporaryDir>

//! The whole app with its own wiring: the login connects, and the status line follows the server's end and
//! return.
TEST(AppConnection, TheStatusLineFollowsTheServer) {
    const QTemporaryDir folder;
    auto server = std::make_unique<platform::Platform>(platform::Settings{.dataFolder = folder.path()});
    const quint16 port = server->port();
    qputenv("VELK_SERVER", server->address().toUtf8());

    Application app;
    ASSERT_TRUE(app.start());
    const auto* status = app.scenes().find<SocketStatus>();
    ASSERT_TRUE(status);

    const auto becomes = [&](SocketStatus::Kind kind) {
        QElapsedTimer waited;
        waited.start();
        while (status->kind() != kind && waited.elapsed() < 15'000)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 20);
        return status->kind() == kind;
    };
    host::detach([]() -> QCoro::Task<> {
        VelkManager* root = VelkManager::Instance();
        const auto login = co_await root->tokenApi->AuthenticateDeviceAsync();
        EXPECT_TRUE(login.IsSuccess());
        co_await AuthSession::ApplyAsync(*root, login.Value());
    });
    EXPECT_TRUE(becomes(SocketStatus::Connected));
    server.reset();
    EXPECT_TRUE(becomes(SocketStatus::Reconnecting));
    server =
        std::make_unique<platform::Platform>(platform::Settings{.port = port, .dataFolder = folder.path()});
    EXPECT_TRUE(becomes(SocketStatus::Connected));
    EXPECT_TRUE(becomes(SocketStatus::None));
    qunsetenv("VELK_SERVER");
}
