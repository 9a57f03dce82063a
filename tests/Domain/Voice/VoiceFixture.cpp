#include "Domain/Voice/VoiceFixture.h"

#include "Host/Audio/AudioSource.h"

#include <QElapsedTimer>
#include <QThread>

#include <cmath>
#include <numbers>

void ToneMeter::hear(const float* samples, int count, int channels) {
    const std::lock_guard lock(m_mutex);
    for (int i = 0; i < count; i += channels)
        m_last.push_back(samples[i]);
    while (m_last.size() > host::AudioMixer::sampleRate / 5)
        m_last.pop_front();
}

double ToneMeter::level() const {
    const std::lock_guard lock(m_mutex);
    double sine = 0, cosine = 0;
    for (size_t i = 0; i < m_last.size(); ++i) {
        const double angle = 2 * std::numbers::pi * m_frequency * double(i) / host::AudioMixer::sampleRate;
        sine += m_last[i] * std::sin(angle);
        cosine += m_last[i] * std::cos(angle);
    }
    return m_last.empty() ? 0 : 2 * std::hypot(sine, cosine) / double(m_last.size());
}

float spokenTone(double frequency, double time) {
    const double syllable = 0.6 + 0.4 * std::sin(2 * std::numbers::pi * 5 * time);
    return float(0.3 * syllable * std::sin(2 * std::numbers::pi * frequency * time));
}

LoginResponseV2 logIn(platform::World& world, const char* device) {
    platform::Call call{.method = "POST",
                        .path = "/api/v2/auth/authenticate",
                        .contentType = "application/json",
                        .body = QString(R"({"deviceGuid":"%1"})").arg(device).toUtf8()};
    return Serializer::Deserialize<LoginResponseV2>(world.server.routes.handle(call).body);
}

Peer::Peer(const VoiceJoinInfo& ticket, double frequency, double hears)
    : m_frequency(frequency), m_meter(hears) {
    entry = room.connectTo(ticket.url, ticket.token, {.autoSubscribe = true});
}

void Peer::live(double seconds) {
    if (room.localParticipant() && !std::exchange(m_isPublished, true))
        room.publish(std::make_shared<LocalAudioTrack>("microphone", m_samples),
                     {.discontinuousTransmission = true, .redundantAudio = true});
    m_owed += seconds * host::AudioMixer::sampleRate;
    std::vector<float> samples(size_t(std::exchange(m_owed, m_owed - std::floor(m_owed))));
    for (float& sample : samples)
        sample = spokenTone(m_frequency, double(m_spoken++) / host::AudioMixer::sampleRate);
    m_samples->write(samples.data(), int(samples.size()));
    std::fill(samples.begin(), samples.end(), 0.f);
    for (const auto& other : room.remoteParticipants())
        for (const auto& publication : other->publications)
            if (publication->track) publication->track->sound->reader()(samples.data(), int(samples.size()));
    m_meter.hear(samples.data(), int(samples.size()));
}

namespace {

//! Runs the connection's frames, as the app's bootstrap does.
class Driver : public host::SceneComponent {
public:
    int executionOrder() const override { return -1000; }

protected:
    void onFrame() override { Network::SocketService::Instance().Update(); }
};

} // namespace

VoiceTest::VoiceTest() {
    m_logged = host::onLog([this](const host::LogEntry& entry) {
        const std::lock_guard lock(m_logMutex);
        m_log.append(entry.text);
    });
    platform->run([&](platform::World& world) {
        const LoginResponseV2 answer = logIn(world, "voice");
        user = answer.userId;
        login = answer.accessToken.toLatin1();
        for (const qint64 room : {7, 8})
            seats.insert({{user, room}, {2, room}});
        world.voice.setSeatCheck([this](int who, qint64 room) { return seats.contains({who, room}); });
    });
    m_secrets.append(login);
    Network::SocketConfig config;
    config.Url = QString("ws://127.0.0.1:%1/Echo").arg(platform->port());
    config.LogWireJson = true;
    Network::SocketService::Initialize(config, root->add<Driver>());
    Network::SocketService::Instance().Connect(login, "refresh", user);

    host::Audio* audio = host::Audio::instance();
    audio->setMicrophone(
        std::make_unique<host::SyntheticMicrophone>([](double time) { return spokenTone(OwnTone, time); }));
    m_hook = host::AudioHook(audio->mixer(), audio->mixer()->addHook({}, 0, [this](host::AudioBlock block) {
        heard.hear(block.samples, block.count, block.channels);
        ownHeard.hear(block.samples, block.count, block.channels);
    }));

    voice = make(root, "Voice")->add<MediaStreamController>();
    const auto note = [this](const char* event) { return [=, this] { events.push_back(event); }; };
    QObject::connect(voice, &MediaStreamController::OnVoiceConnected, note("connected"));
    QObject::connect(voice, &MediaStreamController::OnVoiceDisconnected, note("disconnected"));
    QObject::connect(voice, &MediaStreamController::OnVoiceError,
                     [this](const QString& message) { events.push_back("error: " + message.toStdString()); });
    EXPECT_TRUE(runUntil([] { return Network::SocketService::Instance().State().IsAuthenticated(); }));
}

VoiceTest::~VoiceTest() {
    peer.reset();
    if (auto* left = MediaStreamController::Resolve()) left->Leave();
    EXPECT_FALSE(isMicrophoneOpen());
    Network::SocketService::Shutdown();
    m_logged.reset();
    const QString log = m_log.join('\n');
    EXPECT_GT(log.count("[MediaStream]"), 0);
    for (const QString& secret : m_secrets)
        EXPECT_FALSE(log.contains(secret)) << log.toStdString();
    EXPECT_FALSE(log.contains("eyJ")) << log.toStdString();
}

bool VoiceTest::runUntil(const std::function<bool()>& condition, double limit) {
    QElapsedTimer total, last;
    total.start();
    last.start();
    while (!condition()) {
        if (total.elapsed() > limit * 1000) return false;
        QThread::msleep(5);
        const double passed = double(last.nsecsElapsed()) * 1e-9;
        last.restart();
        loop.step(passed);
        if (peer) peer->live(passed);
    }
    return true;
}

VoiceJoinInfo VoiceTest::ticket(int userId, qint64 room) {
    VoiceJoinInfo info;
    platform->run([&](platform::World& world) { info = world.voice.ticket(userId, room); });
    m_secrets.append(info.token);
    return info;
}
