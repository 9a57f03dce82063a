#pragma once

#include "Core/Records/Api/Auth.h"
#include "Domain/Voice/Client/RelayRoom.h"
#include "Domain/Voice/MediaStreamController.h"
#include "Host/Audio/Audio.h"
#include "Host/HostFixture.h"
#include "Network/Socket/Services/SocketService.h"
#include "platform/Platform.h"
#include "platform/World.h"

#include <gmock/gmock.h>

#include <mutex>
#include <set>

//! How much of a tone there is in what was heard last: its amplitude over the last fifth of a second.
class ToneMeter {
public:
    explicit ToneMeter(double frequency) : m_frequency(frequency) {}
    void hear(const float* samples, int count, int channels = 1);
    double level() const;

private:
    const double m_frequency;
    mutable std::mutex m_mutex;
    std::deque<float> m_last;
};

//! A tone that comes and goes like syllables: even a long steady one would pass for noise.
float spokenTone(double frequency, double time);

//! Of a device that has none until one is plugged in.
class LooseMicrophone final : public host::SyntheticMicrophone {
public:
    explicit LooseMicrophone(const bool& isPluggedIn) : m_isPluggedIn(isPluggedIn) {}
    QStringList devices() const override {
        return m_isPluggedIn ? SyntheticMicrophone::devices() : QStringList();
    }

private:
    const bool& m_isPluggedIn;
};

//! Signs a device in at the platform.
LoginResponseV2 logIn(platform::World& world, const char* device);

//! Another person in the audio room, with a client of its own but no app.
class Peer {
public:
    Peer(const VoiceJoinInfo& ticket, double frequency, double hears);
    //! Speaks and hears for this long.
    void live(double seconds);
    double level() const { return m_meter.level(); }

    RelayRoom room;
    AudioRoomOperationPtr entry;

private:
    std::shared_ptr<SampleQueue> m_samples = std::make_shared<SampleQueue>(48000);
    bool m_isPublished = false;
    const double m_frequency;
    double m_owed = 0;
    qint64 m_spoken = 0;
    ToneMeter m_meter;
};

//! The voice controller in a scene, connected to a real platform. The user sits in rooms 7 and 8, and so does
//! user 2. Nothing that is logged during a test may hold a token.
class VoiceTest : public HostTest {
protected:
    using State = MediaStreamController::VoiceState;

    VoiceTest();
    ~VoiceTest() override;

    //! Frames at the pace of real time until the condition holds.
    bool runUntil(const std::function<bool()>& condition, double limit = 10);
    void run(double seconds) {
        runUntil([] { return false; }, seconds);
    }
    bool reaches(State state, double limit = 10) {
        return runUntil([=, this] { return voice->CurrentState() == state; }, limit);
    }
    void dispatch(const ObjectForSend& message) {
        Network::SocketService::Instance().ObserverRegistry().DispatchMessage(message);
    }
    VoiceJoinInfo ticket(int userId, qint64 room = 7);
    bool isMicrophoneOpen() const { return host::Audio::instance()->microphone().isRecording(); }

    static constexpr double OwnTone = 440, PeerTone = 1000;

    std::set<std::pair<int, qint64>> seats; //!< user and room; changed through platform->run only
    std::unique_ptr<platform::Platform> platform = std::make_unique<platform::Platform>();
    int user = 0;
    QByteArray login;
    MediaStreamController* voice = nullptr;
    std::unique_ptr<Peer> peer;
    ToneMeter heard{PeerTone}, ownHeard{OwnTone}; //!< in all that the app plays
    std::vector<std::string> events;

private:
    std::mutex m_logMutex;
    QStringList m_log, m_secrets;
    host::LogSubscription m_logged;
    host::AudioHook m_hook;
};
