#include "Core/App/VelkManager.h"
#include "Network/Socket/Old/SocketOnline/OldSocketController.h"
#include "SocketFixture.h"

namespace {

struct Counter {
    int count = 0;
    void take(const ObjectForSend&) { ++count; }
};

TEST_F(SocketTest, TheOlderStackSendsReceivesAndReconnects) {
    host::SceneObject* app = make(root, "App");
    app->setActive(false); // it only holds the token
    app->add<VelkManager>()->userData->token.emplace().AccessToken = "1";
    QStringList atServer;
    hub.on(TodoEnum::GetRoomPeresentUser,
           [&](const platform::SocketCall& call) { atServer << QString::number(call.message.state[0]); });

    auto* controller = root->add<::SocketController>([] { return std::make_shared<UserData>(); });
    Counter receiver;
    controller->Subscribe({&receiver, &Counter::take});
    controller->InitilizeSocketManager({"ws://sim", "1"}, network.transport());
    ASSERT_TRUE(runUntil([&] { return controller->IsAuthenticated(); }));
    controller->GetRoom(7);
    hub.send(1, platform::SocketHub::message(TodoEnum::AddMessage, 1));
    run(3);
    EXPECT_EQ(atServer, QStringList{"2001"});
    EXPECT_EQ(receiver.count, 1);

    network.cut(1, true);
    run(0.1);
    EXPECT_TRUE(runUntil([&] { return controller->IsAuthenticated() && hub.isOnline(1); }));

    QStringList shown;
    hub.on(TodoEnum::Authenticate,
           [&](const platform::SocketCall& call) { shown << call.message.objectData[0]; });
    controller->HandShake();
    run(1);
    EXPECT_EQ(shown, QStringList{"1"});

    // Without a token nothing is tried or scheduled; the check of the socket's state brings it back
    auto& token = VelkManager::Instance()->userData->token;
    const auto kept = std::exchange(token, std::nullopt);
    network.cut(1, true);
    run(1);
    ASSERT_FALSE(controller->IsAuthenticated());
    token = kept;
    EXPECT_TRUE(runUntil([&] { return controller->IsAuthenticated(); }, 4));
    controller->SocketClose();
    run(5);
    EXPECT_FALSE(hub.isOnline(1));
}

} // namespace
