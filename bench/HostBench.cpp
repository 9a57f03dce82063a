#include "Host/Audio/AudioOutput.h"
#include "Host/Frame/FrameLoop.h"
#include "Host/Scene/Scenes.h"
#include "Host/SilentSpeaker.h"
#include "LeaveOut.h"
#include "QtApplication.h"

#include <QDir>
#include <QQmlComponent>
#include <QQmlEngine>

#include <unistd.h>

//! What the host costs by itself.

using namespace host;

namespace {

//! How often the threads other than this one have woken up so far.
int wakeUps() {
    int sum = 0;
    const QStringList threads = QDir("/proc/self/task").entryList(QDir::Dirs | QDir::NoDotAndDotDot);
    for (const QString& id : threads) {
        QFile status("/proc/self/task/" + id + "/status");
        if (id.toInt() == gettid() || !status.open(QIODevice::ReadOnly)) continue;
        for (const QByteArray& line : status.readAll().split('\n'))
            if (line.startsWith("voluntary_ctxt_switches:")) sum += line.split('\t').last().toInt();
    }
    return sum;
}

void reportWakeUps(benchmark::State& state) {
    constexpr int seconds = 2;
    const int before = wakeUps();
    for ([[maybe_unused]] auto _ : state)
        QTest::qWait(1000 * seconds);
    state.counters["wake-ups/s"] = double(wakeUps() - before) / seconds;
}

//! One for all: a process finds its sound server once.
bool hasSpeaker() {
    makeQtApplication();
    static const SilentSpeaker speaker;
    return speaker.runs();
}

AudioClipPtr tone(int samples) {
    return AudioClip::fromSamples("tone", AudioMixer::sampleRate, 1, std::vector<float>(samples, 0.1f));
}

//! Should be under 10 a second.
void SoundDeviceInSilence(benchmark::State& state) {
    if (const char* reason = SilentSpeaker::whyNot()) return leaveOut(state, reason);
    if (!hasSpeaker()) return state.SkipWithError("there is no sound device");
    const auto mixer = std::make_shared<AudioMixer>();
    const auto music = mixer->addBus(); // switched off, it plays on unheard
    mixer->setVolume(music, 0);
    mixer->play(music, {tone(9600)}, 1, true);
    AudioOutput output(mixer);
    mixer->play(mixer->addBus(), {tone(9600)});
    output.wake(AudioMixer::Part::Main);
    QTest::qWait(5000);
    reportWakeUps(state);
}

//! Should be under 40 a second.
void MusicDevice(benchmark::State& state) {
    if (const char* reason = SilentSpeaker::whyNot()) return leaveOut(state, reason);
    if (!hasSpeaker()) return state.SkipWithError("there is no sound device");
    const auto mixer = std::make_shared<AudioMixer>();
    const auto bus = mixer->addBus();
    mixer->setMusic(bus, true);
    mixer->play(bus, {tone(AudioMixer::sampleRate)}, 1, true);
    AudioOutput output(mixer);
    output.wake(AudioMixer::Part::Music);
    QTest::qWait(1500);
    reportWakeUps(state);
}

//! With an animation and a routine. Tests rely on well under a second.
void TenSteppedMinutes(benchmark::State& state) {
    makeQtApplication();
    FrameLoop loop(FrameLoop::Mode::ByHand);
    QQmlEngine engine;
    engine.addImportPath("qrc:/qt/qml");
    QQuickItem stage;
    Scenes scenes(engine, &stage);
    QQmlComponent source(&engine);
    source.setData("import QtQuick; import Velk.Host; SceneObject { NumberAnimation on x { to: 100; "
                   "duration: 300000; loops: -1 } }",
                   QUrl("qrc:/Animated.qml"));
    SceneObject* animated = SceneObject::instantiate(source, scenes.persistentRoot());
    if (!animated) return state.SkipWithError("there is nothing to animate");
    animated->add<SceneComponent>()->startRoutine([]() -> Routine {
        while (true)
            co_await seconds(1);
    });
    for ([[maybe_unused]] auto _ : state)
        loop.stepFor(600);
}

} // namespace

BENCHMARK(SoundDeviceInSilence)->Iterations(1);
BENCHMARK(MusicDevice)->Iterations(1);
BENCHMARK(TenSteppedMinutes)->Iterations(3);
