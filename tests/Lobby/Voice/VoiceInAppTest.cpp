#include "DevTools/Tables/PracticeTable.h"
#include "Host/Audio/Audio.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Lobby/Voice/VoiceFixture.h"
#include "Storage/GamesManager.h"

#include <QQmlComponent>

namespace {

TEST_F(LobbyTest, TalkingGoesOnFromTheRoomToTheTable) {
    start();
    host::Audio::instance()->setMicrophone(
        std::make_unique<host::SyntheticMicrophone>([](double time) { return spokenTone(440, time); }));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));

    // Two people sit down in a room with voice
    const int own = root().userData->user->Id;
    VoiceJoinInfo ticket;
    auto room = std::make_shared<Room>();
    server().run([&](platform::World& world) {
        const int other = logIn(world, "friend").userId;
        Room settings;
        settings.GameId = 1;
        settings.IsVoice = true;
        settings.MaxPlayerNumber = 1 << 2;
        platform::Rooms& rooms = world.hall.rooms;
        const auto opened = rooms.open(settings, other);
        rooms.sit(opened, other, 0);
        rooms.enter(opened, own);
        rooms.sit(opened, own, 1);
        room->Id = opened->Id;
        room->GameId = 1;
        ticket = world.voice.ticket(other, opened->Id);
    });
    root().gamesManager->ActiveGame = std::make_shared<Game>();
    root().gamesManager->ActiveGame->room = room;
    auto* voice = MediaStreamController::Resolve();
    ASSERT_TRUE(voice);
    voice->RequestJoinFromActiveGame();

    Peer peer(ticket, 1000, 440);
    QElapsedTimer passed;
    passed.start();
    const auto hears = [&] {
        peer.live(double(passed.nsecsElapsed()) * 1e-9);
        passed.restart();
        return peer.level() > 0.1;
    };
    EXPECT_TRUE(user().waitFor(hears));
    EXPECT_EQ(voice->RemoteAudioSources().size(), 1u);

    // Faces in the room show who talks, and the own one switches the microphone
    QQmlComponent badges(qmlEngine(voice), nullptr);
    badges.setData(QString(R"(
        import QtQuick
        import Velk.App
        import Velk.Host
        import Velk.Voice
        SceneObject {
            Rectangle { width: 540; height: 240; color: Theme.night800 }
            VoiceBadge { objectName: "own"; userId: %1; x: 60; y: 60; width: 68; height: 68 }
            VoiceBadge { objectName: "other"; userId: %2; x: 180; y: 60; width: 68; height: 68 }
            VoiceBadge { objectName: "absent"; userId: 1; x: 300; y: 60; width: 68; height: 68 }
            VoiceButton { x: 400; y: 60; width: 96; height: 96 }
        })")
                       .arg(own)
                       .arg(peer.room.localParticipant()->identity)
                       .toUtf8(),
                   {});
    auto* page = host::SceneObject::instantiate(badges, host::Scenes::instance()->persistentRoot());
    ASSERT_TRUE(page);
    user().wait(0.3);
    shot("voice-badges");
    EXPECT_TRUE(user().find("other/voiceBadge"));
    EXPECT_FALSE(user().find("absent/voiceBadge"));
    ASSERT_TRUE(user().click("own/voiceBadge"));
    EXPECT_TRUE(voice->IsUserLocallyMuted());
    user().wait(0.3);
    shot("voice-badges-muted");
    ASSERT_TRUE(user().click("voiceButton"));
    EXPECT_FALSE(voice->IsUserLocallyMuted());
    page->remove();

    PracticeTable::open("Backgammon");
    EXPECT_TRUE(user().waitFor([&] { return host::Scenes::instance()->count() == 2; }));
    for (int i = 0; i < 100; ++i) {
        hears();
        user().wait(0.02);
    }
    EXPECT_TRUE(user().waitFor(hears));
    EXPECT_EQ(voice->CurrentState(), MediaStreamController::VoiceState::Connected);

    root().SceneManage->UnloadLastScene();
    user().wait(0.2);
    EXPECT_EQ(voice->CurrentState(), MediaStreamController::VoiceState::Connected);
    voice->EnsureLeft();
    EXPECT_FALSE(host::Audio::instance()->microphone().isRecording());
}

} // namespace
