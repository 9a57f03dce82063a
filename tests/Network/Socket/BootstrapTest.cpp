#include "Core/App/VelkManager.h"
#include "Core/Records/Game.h"
#include "Network/Api/WebApiClient/AccountChange.h"
#include "Network/NetworkConfig/NetworkConfigAsset.h"
#include "Network/Socket/Services/SocketBootstrap.h"
#include "Network/Socket/Services/SocketService.h"
#include "SocketFixture.h"
#include "Storage/GamesManager.h"
#include "UI/Panels/UiManager.h"

using namespace Network;

namespace {

class FirstPanel : public PanelBase {
public:
    explicit FirstPanel(QStringList& calls) : calls(calls) { typePanel = PanelType::PanelMainMenu20; }
    QStringList& calls;

protected:
    void onShown() override { calls << "first panel"; }
};

class BootstrapTest : public HostTest {
protected:
    //! An app root that nobody creates, with what the bootstrap looks for.
    BootstrapTest() {
        host::SceneObject* app = make(root, "App");
        app->setActive(false);
        manager = app->add<VelkManager>();
        manager->networkConfig = NetworkConfigAsset::Shipped();
        manager->gamesManager = std::make_shared<GamesManager>();
        auto* panels = root->add<UiManager>();
        panels->Panels = {{make(root, "Panel")->add<FirstPanel>(calls), "Panel"}};
        panels->FirstShowingPanel = PanelType::PanelMainMenu20;
        manager->uiManager = panels;
        panels->InitializeUi();
        taken();
    }
    void playGame(TypeRunGame mode) {
        manager->gamesManager->ActiveGame = std::make_shared<Game>();
        manager->gamesManager->ActiveGame->GameMode = quint8(mode);
        ASSERT_TRUE(scenes.load("Game"));
        loop.step(0.02);
        taken();
    }
    static void loseConnection() {
        SocketService::Instance().State().SetAuthenticated(true);
        SocketService::Instance().State().Reset();
        emit SocketService::Instance().OnReconnectFailed();
    }
    VelkManager* manager = nullptr;
};

TEST_F(BootstrapTest, RunsOneServiceForTheActiveEnvironment) {
    manager->networkConfig->ActiveEnvironment()->Socket = {.Address = "http://host", .Port = ""};
    host::SceneObject* wrong = make(root, "Wrong");
    wrong->add<SocketBootstrap>();
    loop.step(0.02);
    EXPECT_FALSE(SocketService::IsInitialized());
    wrong->remove();

    manager->networkConfig->ActiveEnvironment()->Socket = {.Address = "ws://127.0.0.1", .Port = "1"};
    host::SceneObject* first = make(root, "Socket");
    first->add<SocketBootstrap>();
    ASSERT_TRUE(SocketService::IsInitialized());
    SocketService* service = &SocketService::Instance();
    const QPointer<host::SceneObject> second = make(root, "Socket");
    second->add<SocketBootstrap>();
    loop.step(0.02);
    EXPECT_FALSE(second);
    EXPECT_EQ(&SocketService::Instance(), service);

    first->remove();
    EXPECT_FALSE(SocketService::IsInitialized());
}

TEST_F(BootstrapTest, AfterTheLastAttemptOnlineGamesEndAtOnceAndOfflineOnesFirst) {
    auto* socket = make(root, "Socket")->add<SocketBootstrap>();
    QObject::connect(socket, &SocketBootstrap::matchLost, socket, [this] { calls << "match lost"; });
    loseConnection();
    EXPECT_EQ(taken(), QStringList{"first panel"});
    emit SocketService::Instance().OnReconnectFailed(); // it never came back
    EXPECT_EQ(taken(), QStringList());
    SocketService::Instance().State().SetAuthenticated(true);
    emit AccountChange::instance().happened();
    SocketService::Instance().State().Reset();
    emit SocketService::Instance().OnReconnectFailed(); // the new user never had one
    EXPECT_EQ(taken(), QStringList());

    playGame(TypeRunGame::MultiplayerOnlineRealtime);
    loseConnection();
    EXPECT_EQ(scenes.count(), 1);
    EXPECT_EQ(taken(), QStringList({"first panel", "match lost"}));

    playGame(TypeRunGame::MultiplayerOfflineBot);
    loseConnection();
    loop.step(0.02);
    EXPECT_EQ(scenes.count(), 2);
    EXPECT_EQ(taken(), QStringList());
    scenes.unloadLast();
    loop.step(0.02);
    EXPECT_EQ(taken(), QStringList{"first panel"});
    loop.step(0.02);
    EXPECT_EQ(taken(), QStringList());
}

} // namespace
