#include "Network/Socket/Status/SocketStatus.h"
#include "SocketFixture.h"

#include <QMetaEnum>

using namespace Network;

namespace {

TEST_F(SocketTest, TheStatusLineTellsOfALostConnectionAndOfLostMessages) {
    hub.on(TodoEnum::AddMessage, [](const platform::SocketCall&) {});
    auto* status = make(root, "Status")->add<SocketStatus>();
    QObject::connect(status, &SocketStatus::changed, status, [&] {
        calls << QMetaEnum::fromType<SocketStatus::Kind>().valueToKey(status->kind());
        EXPECT_FALSE(status->text().isEmpty());
    });
    run(1);
    EXPECT_EQ(taken(), QStringList()); // no service, no connection wanted

    SocketService::Initialize({.Url = "ws://sim/Echo", .MaxQueuedSendsDuringReconnect = 1}, driver,
                              {.transport = network.transport()});
    SocketService& service = SocketService::Instance();
    driver->services.push_back(&service);
    service.Connect("1", "refresh", 1);
    run(4);
    EXPECT_EQ(taken(), QStringList({"Connecting", "None"})); // that it is there, the user expects

    network.refuses = true;
    network.cut(1, true);
    run(5);
    network.refuses = false;
    run(8);
    EXPECT_EQ(taken(), QStringList({"Reconnecting", "Connected", "None"}));

    network.cut(1, true);
    run(0.05);
    for (int i = 0; i < 2; ++i)
        service.Send(platform::SocketHub::message(TodoEnum::AddMessage, i));
    run(10);
    EXPECT_EQ(taken(), QStringList({"Reconnecting", "MessagesLost", "None"}));

    service.Disconnect();
    run(1);
    EXPECT_EQ(taken(), QStringList());
    driver->services.clear();
    SocketService::Shutdown();
}

} // namespace
