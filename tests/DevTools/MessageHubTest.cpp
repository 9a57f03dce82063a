#include "DevTools/MessageHub/TestServer.h"
#include "Host/WindowFixture.h"

#include <QTest>

namespace {

//! Remembers what it was given.
class Listener : public TestClientBase {
public:
    using TestClientBase::TestClientBase;
    QStringList handled;

protected:
    void ProcessMessage(const QString& message) override { handled << message; }
};

} // namespace

TEST_F(WindowTest, TheHubSendsTenAFrameAndClientsHandleOne) {
    const auto object = [&](const char* name) {
        auto* made = new host::SceneObject(root);
        made->setObjectName(name);
        return made;
    };
    const auto spaceForOneFrame = [&] {
        QTest::keyPress(&window, Qt::Key_Space);
        loop.step(0.02);
        QTest::keyRelease(&window, Qt::Key_Space);
    };
    auto* late = object("late")->add<Listener>(); // there is no hub yet
    auto* hub = object("hub")->add<TestServer>();
    auto* client = object("client")->add<Listener>();
    object("second hub")->add<TestServer>();
    loop.step(0.02);
    EXPECT_EQ(TestServer::Instance(), hub);
    EXPECT_FALSE(root->child("second hub"));

    spaceForOneFrame();
    for (int frame = 0; frame < 15; ++frame)
        loop.step(0.02);
    EXPECT_EQ(client->handled.size(), 10);
    EXPECT_TRUE(late->handled.isEmpty());

    // Too many: the newest stay. Who is hidden forgets them
    client->handled.clear();
    client->bufferCapacity = 3;
    spaceForOneFrame();
    for (int frame = 0; frame < 5; ++frame)
        loop.step(0.02);
    EXPECT_EQ(client->handled.size(), 3);
    spaceForOneFrame();
    client->setEnabled(false);
    client->setEnabled(true);
    const qsizetype before = client->handled.size();
    loop.step(0.02);
    EXPECT_EQ(client->handled.size(), before);
}
