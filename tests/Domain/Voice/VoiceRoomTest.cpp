#include "Core/Device/AppDevice.h"
#include "Domain/Voice/VoiceFixture.h"
#include "Host/Audio/AudioSource.h"
#include "Host/Device/RecordingDevice.h"

using testing::ElementsAre;
using testing::StartsWith;

namespace {

constexpr double Audible = 0.1, Silent = 0.01;

class VoiceRoomTest : public VoiceTest {
protected:
    //! Both are in room 7 and hear each other.
    void meet() {
        voice->RequestJoin(7, 1);
        ASSERT_TRUE(reaches(State::Connected));
        peer = std::make_unique<Peer>(ticket(2), PeerTone, OwnTone);
        ASSERT_TRUE(runUntil([&] { return peer->level() > Audible && heard.level() > Audible; }))
            << peer->level() << ' ' << heard.level();
    }
    void setPolicy(platform::VoiceGrants grants, const QString& phase = "Day") {
        platform->run([&](platform::World& world) { world.voice.setPolicy(7, phase, {}, {{user, grants}}); });
    }
    bool peerHears(bool something) {
        return runUntil([=, this] { return something ? peer->level() > Audible : peer->level() < Silent; });
    }
    bool isHeard(bool something) {
        return runUntil([=, this] { return something ? heard.level() > Audible : heard.level() < Silent; });
    }
    void answer(int id, const QString& payload) {
        ObjectForSend message(ObjectForSend::TodoEnum::GetVoiceJoinInfo);
        message.response = std::make_shared<Response>();
        message.response->id = id;
        if (!payload.isNull()) message.addPayload(payload, "VoiceJoinInfo");
        dispatch(message);
    }
};

TEST_F(VoiceRoomTest, TwoPeopleHearEachOther) {
    EXPECT_FALSE(isMicrophoneOpen());
    meet();
    EXPECT_THAT(events, ElementsAre("connected"));
    EXPECT_EQ(voice->RemoteAudioSources().size(), 1u);
    EXPECT_EQ(voice->ParticipantIdentity(), QString::number(user));

    // Nobody hears themselves, but testers who want to
    EXPECT_LT(ownHeard.level(), Silent);
    voice->debugHearLocalMic = true;
    EXPECT_TRUE(runUntil([&] { return ownHeard.level() > Audible / 2; }));
    voice->debugHearLocalMic = false;
    EXPECT_TRUE(runUntil([&] { return ownHeard.level() < Silent; }));

    // The server decides who speaks and who hears, for the relay too
    setPolicy({.canPublish = false, .canSubscribe = true});
    EXPECT_TRUE(peerHears(false));
    EXPECT_TRUE(isHeard(true));
    EXPECT_TRUE(isMicrophoneOpen());
    EXPECT_EQ(voice->CurrentPhase(), "Day");
    voice->ToggleMute();
    EXPECT_FALSE(voice->IsUserLocallyMuted());
    setPolicy({.canPublish = true, .canSubscribe = false});
    EXPECT_TRUE(peerHears(true));
    EXPECT_TRUE(isHeard(false));
    setPolicy({});
    EXPECT_TRUE(isHeard(true));

    // Who is muted is heard by everybody but the one who did it
    platform->run([&](platform::World& world) {
        world.friends.ask(user, 2);
        world.friends.accept(user, 2);
    });
    for (const bool isMuted : {true, false}) {
        platform->run([&](platform::World& world) {
            platform::Call call{.method = "PUT", .path = "/api/v2/friends/2/mute"};
            call.bearer = login;
            call.body = isMuted ? R"({"value":true})" : R"({"value":false})";
            EXPECT_LT(world.server.routes.handle(call).status, 300);
        });
        EXPECT_TRUE(isHeard(!isMuted));
        EXPECT_TRUE(peerHears(true));
    }

    // The user's own choice
    voice->ToggleMute();
    EXPECT_TRUE(peerHears(false));
    voice->SetMuted(false);
    EXPECT_TRUE(peerHears(true));

    voice->Leave();
    EXPECT_FALSE(isMicrophoneOpen());
    EXPECT_EQ(voice->CurrentState(), State::Disconnected);
    EXPECT_TRUE(runUntil([&] { return peer->room.remoteParticipants().empty(); }));
    voice->Leave();
    EXPECT_THAT(events, ElementsAre("connected", "disconnected"));
    // Neither opens it again
    voice->SetMuted(false);
    setPolicy({});
    run(0.2);
    EXPECT_FALSE(isMicrophoneOpen());
}

TEST_F(VoiceRoomTest, GoesOnAcrossScenes) {
    meet();
    voice->PrepareForGameSceneLoad();
    ASSERT_TRUE(scenes.load("Game"));
    voice->NotifyGameSceneActivated();
    root->setActive(false);
    run(0.5);
    root->setActive(true);
    EXPECT_EQ(voice->CurrentState(), State::Connected);
    EXPECT_TRUE(peerHears(true));
    EXPECT_TRUE(isHeard(true));

    // A recording that the change has killed is made anew
    host::Audio::instance()->microphone().stop();
    voice->NotifyGameSceneActivated();
    EXPECT_TRUE(runUntil([&] { return isMicrophoneOpen(); }));
    run(0.3);
    EXPECT_TRUE(peerHears(true));

    scenes.unloadLast();
    run(0.3);
    EXPECT_TRUE(peerHears(true));
}

TEST_F(VoiceRoomTest, ComesBackAfterALostConnection) {
    meet();
    platform->run([](platform::World& world) { world.voice.relay().cut(); });
    EXPECT_TRUE(reaches(State::Reconnecting));
    EXPECT_TRUE(isMicrophoneOpen());
    EXPECT_TRUE(reaches(State::Connected));
    run(0.3);
    EXPECT_TRUE(peerHears(true));
    EXPECT_TRUE(isHeard(true));

    // What the server allows meanwhile is told to whoever comes back
    setPolicy({.canPublish = false, .canSubscribe = true});
    EXPECT_TRUE(peerHears(false));
    platform->run([](platform::World& world) {
        world.voice.relay().cut();
        world.voice.setPolicy(7, "Day", {});
    });
    EXPECT_TRUE(peerHears(true));
    EXPECT_THAT(events, ElementsAre("connected"));
}

TEST_F(VoiceRoomTest, ClosesTheMicrophoneWhenTheRoomEnds) {
    struct ImpatientRoom : RelayRoom {
        AudioRoomOperationPtr connectTo(const QString& url, const QString& token,
                                        const AudioRoomOptions& options) override {
            AudioRoomOptions changed = options;
            changed.patience = std::chrono::milliseconds(300);
            return RelayRoom::connectTo(url, token, changed);
        }
    };
    voice->makeRoom = [] { return new ImpatientRoom; };
    bool isRefusing = false;
    for (const char* how : {"cut for good", "seat lost"}) {
        SCOPED_TRACE(how);
        events.clear();
        platform->run([&](platform::World& world) { world.voice.relay().cut(false); });
        voice->RequestJoin(7);
        ASSERT_TRUE(reaches(State::Connected));
        ASSERT_TRUE(isMicrophoneOpen());
        platform->run([&](platform::World& world) {
            if (!std::exchange(isRefusing, true)) return world.voice.relay().cut(true);
            seats.erase({user, 7});
            world.voice.checkSeats(7);
        });
        EXPECT_TRUE(reaches(State::Disconnected));
        EXPECT_FALSE(isMicrophoneOpen());
        EXPECT_THAT(events, ElementsAre("connected", "disconnected"));
        // The old grant opens nothing
        voice->SetMuted(false);
        EXPECT_FALSE(isMicrophoneOpen());
        voice->EnsureLeft();
        EXPECT_EQ(events.size(), 3u);
    }
}

TEST_F(VoiceRoomTest, BadAnswersEndTheJoin) {
    const VoiceJoinInfo good = ticket(user), unseated = ticket(2, 8);
    VoiceJoinInfo forged = good, unreachable = good, nowhere = good;
    forged.token.replace(forged.token.lastIndexOf('.') + 1, 1, "#");
    unreachable.url = "ws://127.0.0.1:1";
    nowhere.url = "///";
    platform->run([&](platform::World&) { seats.erase({2, 8}); });
    struct Case {
        int id;
        QString payload;
        const char* error;
    };
    const auto json = [](VoiceJoinInfo info) {
        info.roomId = 0;
        return Serializer::Serialize(info);
    };
    const Case cases[] = {
        {403, {}, "error: Server error (403)"},
        {403, R"({"Error":"full","Code":"E1"})", "error: full (E1)"},
        {200, {}, "error: No VoiceJoinInfo data"},
        {200, "null", "error: Invalid VoiceJoinInfo (urlEmpty=True tokenEmpty=True firstChars=4)"},
        {200, R"({"Url":"ws://x"})",
         "error: Invalid VoiceJoinInfo (urlEmpty=False tokenEmpty=True firstChars=16)"},
        {200, "{", "error: "},
        {200, json(forged), "error: Connecting to the audio room failed"},
        {200, json(unreachable), "error: Connecting to the audio room failed"},
        {200, json(nowhere), "error: The media server URL is empty"},
        {200, json(unseated), "error: Connecting to the audio room failed"},
    };
    // The server itself is late: the answers are the test's
    platform->setSocketFaults({.delayMs = 60'000});
    for (const Case& test : cases) {
        SCOPED_TRACE(test.payload.toStdString());
        events.clear();
        voice->RequestJoin(7);
        voice->SetMuted(false); // opens the microphone early
        answer(test.id, test.payload);
        EXPECT_TRUE(reaches(State::Disconnected));
        EXPECT_THAT(events, ElementsAre(StartsWith(test.error)));
        EXPECT_FALSE(isMicrophoneOpen());
    }
    // Run out meanwhile
    platform->run(
        [](platform::World& world) { world.server.clock.advance(TimeSpan(TimeSpan::TicksPerDay)); });
    voice->RequestJoin(7);
    answer(200, json(good));
    EXPECT_TRUE(reaches(State::Disconnected));
    EXPECT_THAT(events.back(), testing::HasSubstr("run out"));
}

TEST_F(VoiceRoomTest, RefusedWithoutASeat) {
    voice->RequestJoin(9);
    EXPECT_TRUE(reaches(State::Disconnected));
    EXPECT_EQ(events.size(), 1u);
    EXPECT_FALSE(isMicrophoneOpen());
}

TEST_F(VoiceRoomTest, LateAnswersChangeNothing) {
    // Later than anyone waits
    platform->setSocketFaults({.delayMs = 600});
    voice->joinPatienceSeconds = 0.2;
    voice->RequestJoin(7);
    EXPECT_TRUE(reaches(State::Disconnected));
    EXPECT_THAT(events, ElementsAre("error: No answer in time"));
    run(0.8);
    EXPECT_EQ(voice->CurrentState(), State::Disconnected);

    // After a change of mind: the first answer is about the room that was left
    voice->joinPatienceSeconds = 30;
    voice->RequestJoin(7);
    voice->Leave();
    EXPECT_EQ(voice->CurrentState(), State::Disconnected);
    voice->RequestJoin(8);
    ASSERT_TRUE(reaches(State::Connected));
    platform->run([&](platform::World& world) {
        EXPECT_EQ(world.voice.relay().usersIn(7), QList<int>());
        EXPECT_EQ(world.voice.relay().usersIn(8), QList<int>{user});
    });
}

TEST_F(VoiceRoomTest, LeavingWhileConnecting) {
    voice->RequestJoin(7);
    ASSERT_TRUE(reaches(State::Connecting));
    EXPECT_TRUE(isMicrophoneOpen());
    voice->Leave();
    EXPECT_FALSE(isMicrophoneOpen());
    run(0.5);
    EXPECT_EQ(voice->CurrentState(), State::Disconnected);
    EXPECT_THAT(events, ElementsAre("disconnected"));

    // And joining again before the first connection has noticed
    voice->RequestJoin(7);
    ASSERT_TRUE(reaches(State::Connecting));
    voice->Reconnect();
    EXPECT_TRUE(reaches(State::Connected));
    run(0.3);
    EXPECT_EQ(voice->CurrentState(), State::Connected);
}

TEST_F(VoiceRoomTest, WorksWithoutTheMicrophonesPermission) {
    const auto permissions = std::make_shared<host::RecordingPermissions>();
    const auto before = std::exchange(appDevice().permissions, permissions);
    voice->RequestJoin(7);
    ASSERT_TRUE(reaches(State::Connected));
    EXPECT_FALSE(isMicrophoneOpen());
    loop.stepFor(31, 0.5); // the user thinks about it for too long
    EXPECT_THAT(events, ElementsAre("connected", "error: Microphone permission denied"));
    EXPECT_EQ(permissions->requests.size(), 1u);

    voice->SetMuted(false);
    permissions->grant(host::Permission::Microphone);
    EXPECT_TRUE(runUntil([&] { return isMicrophoneOpen(); }));
    EXPECT_EQ(permissions->requests.size(), 2u);
    appDevice().permissions = before;
}

TEST_F(VoiceRoomTest, TheConnectionCanOutliveItsController) {
    for (const bool ends : {false, true}) {
        voice->disconnectOnDestroy = ends;
        meet();
        voice->remove();
        EXPECT_EQ(MediaStreamController::Resolve(), nullptr);
        EXPECT_FALSE(isMicrophoneOpen());
        EXPECT_TRUE(host::Audio::instance()->mixer()->isIdle());
        run(0.3);
        EXPECT_EQ(peer->room.remoteParticipants().empty(), ends);
        peer.reset();
        voice = make(root, "Voice")->add<MediaStreamController>();
    }
}

TEST_F(VoiceRoomTest, ListenersOnlyNeedNoMicrophone) {
    voice->forceListenOnly = true;
    peer = std::make_unique<Peer>(ticket(2), PeerTone, OwnTone);
    ASSERT_TRUE(runUntil([&] { return peer->entry->isDone(); }));
    voice->RequestJoin(7);
    // Who was there first is heard too
    EXPECT_TRUE(isHeard(true));
    EXPECT_FALSE(isMicrophoneOpen());
    EXPECT_LT(peer->level(), Silent);
}

} // namespace
