#include "Domain/Voice/VoiceFixture.h"
#include "Host/Audio/Audio.h"
#include "Lobby/Rooms/Waiting/PresentRoomPanel.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Network/Socket/Services/SocketController.h"
#include "Network/Socket/Services/SocketService.h"
#include "Storage/GamesManager.h"
#include "UI/Connection/NetworkConnectionCheck.h"

namespace {

//! Keeps somebody online; outlives every server.
struct : platform::SocketLink {
    void send(const QString&) override {}
    void end(const QString&) override {}
    static QUrl address(const QString& token) {
        ObjectForSend credentials(ObjectForSend::TodoEnum::Authenticate);
        credentials.addPayload(token, "string");
        return QUrl("ws://friend/Echo?objectForSend=" + QUrl::toPercentEncoding(credentials.ToJson()));
    }
} presence;

//! Two people in the waiting room of a real game; the other one has no app, but a voice.
class VoiceInAppTest : public LobbyTest {
protected:
    void SetUp() override {
        start();
        host::Audio::instance()->setMicrophone(
            std::make_unique<host::SyntheticMicrophone>([](double time) { return spokenTone(440, time); }));
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        ASSERT_TRUE(user().waitFor([] { return NetworkConnectionCheck::isAppOnline(); }));
        voice = MediaStreamController::Resolve();
        ASSERT_TRUE(voice);
    }
    std::shared_ptr<Room> openRoom() {
        const auto& games = root().userData->ServerGames;
        const auto game =
            *std::find_if(games.begin(), games.end(), [](const auto& row) { return row->Id == 7; });
        root().gamesManager->ActiveGame = game;
        const auto settings = Room::CreateRoom(*game, *root().userData);
        settings->MaxPlayerNumber = 1 << 2;
        settings->IsVoice = true;
        // Who is on the menu is in no room that they want, and would be taken out
        UiManager::Instance()->ShowPanel(PanelType::PanelRoom100);
        root().socketController->CreateRoom(settings);
        std::shared_ptr<Room> copy;
        EXPECT_TRUE(user().waitFor([&] {
            server().run([&](platform::World& world) {
                if (const auto room = world.hall.rooms.roomOf(root().userData->user->Id))
                    copy = Serializer::Deserialize<std::shared_ptr<Room>>(Serializer::Serialize(room));
            });
            return copy != nullptr;
        }));
        return copy;
    }
    //! The user sits down in the room, and begins to talk.
    void sitDown(const std::shared_ptr<Room>& room) {
        panel<PresentRoomPanel>(PanelType::PanelPresentRoom103)->Init(room);
        UiManager::Instance()->ShowPanel(PanelType::PanelPresentRoom103);
        user().wait(0.5);
        EXPECT_FALSE(isMicrophoneOpen());
        ASSERT_TRUE(user().click("seat0/sit"));
        ASSERT_TRUE(user().waitFor(
            [&] { return voice->CurrentState() == MediaStreamController::VoiceState::Connected; }));
    }
    //! The other one sits down and is ready.
    VoiceJoinInfo seatFriend(const std::shared_ptr<Room>& room) {
        VoiceJoinInfo ticket;
        server().run([&](platform::World& world) {
            const LoginResponseV2 login = logIn(world, "friend");
            const int other = login.userId;
            world.socket.enter(&presence, presence.address(login.accessToken));
            platform::Rooms& rooms = world.hall.rooms;
            const auto here = rooms.find(room->Id);
            rooms.enter(here, other);
            rooms.sit(here, other, 1);
            rooms.setReady(here, other, true);
            ticket = world.voice.ticket(other, room->Id);
        });
        return ticket;
    }
    //! Both speak until the other one hears.
    bool hears() {
        return user().waitFor([this] {
            peer->live(double(passed.nsecsElapsed()) * 1e-9);
            passed.restart();
            return peer->level() > 0.1;
        });
    }
    void talkFor(double seconds) {
        for (QElapsedTimer since = passed; since.elapsed() < seconds * 1000;) {
            hears();
            user().wait(0.02);
        }
    }
    bool isMicrophoneOpen() { return host::Audio::instance()->microphone().isRecording(); }

    MediaStreamController* voice = nullptr;
    std::unique_ptr<Peer> peer;
    QElapsedTimer passed;
};

TEST_F(VoiceInAppTest, TalkingGoesOnFromTheRoomToTheTable) {
    const auto room = openRoom();
    ASSERT_TRUE(room);
    sitDown(room);
    peer = std::make_unique<Peer>(seatFriend(room), 1000, 440);
    passed.start();
    EXPECT_TRUE(hears());
    ASSERT_TRUE(user().waitFor("seat1/voiceBadge"));
    user().wait(0.5);
    shot("room-voice");
    ASSERT_TRUE(user().click("seat0/voiceBadge"));
    EXPECT_TRUE(voice->IsUserLocallyMuted());
    user().wait(0.3);
    shot("room-voice-muted");
    ASSERT_TRUE(user().click("seat0/voiceBadge"));

    ASSERT_TRUE(user().click("ready"));
    ASSERT_TRUE(user().waitFor([] { return host::Scenes::instance()->count() == 2; }));
    talkFor(2);
    EXPECT_TRUE(hears());
    EXPECT_EQ(voice->CurrentState(), MediaStreamController::VoiceState::Connected);
    EXPECT_TRUE(user().waitFor("voiceButton"));
    shot("table-voice");

    // Voice is given up sooner than the connection
    server().run([&](platform::World& world) {
        world.voice.relay().remove(room->Id, root().userData->user->Id, QStringLiteral("Gone for too long"));
    });
    ASSERT_TRUE(user().waitFor([&] { return !isMicrophoneOpen(); }));
    server().run([&](platform::World& world) { world.socket.disconnect(root().userData->user->Id, {}); });
    ASSERT_TRUE(user().waitFor([&] { return isMicrophoneOpen(); }, 20));
    talkFor(0.5);
    EXPECT_TRUE(hears());

    // Who gives up the seat is out of the voice room too
    server().run([&](platform::World& world) { world.hall.rooms.leave(root().userData->user->Id); });
    EXPECT_TRUE(user().waitFor([&] { return !isMicrophoneOpen(); }));
}

TEST_F(VoiceInAppTest, TheButtonShowsWhetherThereIsAMicrophone) {
    static bool isPluggedIn = false;
    host::Audio::instance()->setMicrophone(std::make_unique<LooseMicrophone>(isPluggedIn));
    const auto room = openRoom();
    ASSERT_TRUE(room);
    sitDown(room);
    seatFriend(room);
    ASSERT_TRUE(user().click("ready"));
    ASSERT_TRUE(user().waitFor("voiceButton", 20));
    user().wait(1);
    const auto icon = [&] { return user().find("voiceButton")->property("icon").toString(); };
    shot("table-no-microphone");
    EXPECT_EQ(icon(), "ui/mic-off");
    isPluggedIn = true;
    ASSERT_TRUE(user().click("voiceButton"));
    EXPECT_EQ(icon(), "ui/mic-on");
}

TEST_F(VoiceInAppTest, WhoReturnsToTheMatchAfterARestartIsHeardAgain) {
    const auto room = openRoom();
    ASSERT_TRUE(room);
    sitDown(room);
    const VoiceJoinInfo ticket = seatFriend(room);
    ASSERT_TRUE(user().click("ready"));
    ASSERT_TRUE(user().waitFor([] { return host::Scenes::instance()->count() == 2; }));

    SetUp();
    ASSERT_TRUE(user().waitFor("returnToMatch"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("returnToMatch"));
    ASSERT_TRUE(user().waitFor("voiceButton", 20));
    peer = std::make_unique<Peer>(ticket, 1000, 440);
    passed.start();
    EXPECT_TRUE(hears());
}

TEST_F(VoiceInAppTest, NobodyIsHeardInTheMenuAfterALostTable) {
    const auto room = openRoom();
    ASSERT_TRUE(room);
    sitDown(room);
    seatFriend(room);
    ASSERT_TRUE(user().click("ready"));
    ASSERT_TRUE(user().waitFor([] { return host::Scenes::instance()->count() == 2; }));
    user().wait(1);
    EXPECT_TRUE(isMicrophoneOpen());
    // The connection is given up: the table closes without a word from the server
    emit Network::SocketService::Instance().OnReconnectFailed();
    user().wait(0.2);
    ASSERT_EQ(host::Scenes::instance()->count(), 1);
    EXPECT_FALSE(isMicrophoneOpen());
    EXPECT_EQ(voice->CurrentState(), MediaStreamController::VoiceState::Disconnected);
}

} // namespace
