#include "Host/Audio/Audio.h"
#include "Host/Audio/AudioSource.h"
#include "HostFixture.h"

#include <QTemporaryDir>
#include <QtEndian>

#include <array>
#include <cmath>

using namespace host;

static AudioClipPtr ramp(int frames, float first = 0, int rate = AudioMixer::sampleRate) {
    std::vector<float> samples(static_cast<size_t>(frames));
    for (int i = 0; i < frames; ++i)
        samples[size_t(i)] = first + float(i) / 1024;
    return AudioClip::fromSamples("ramp", rate, 1, std::move(samples));
}

//! The left channel of the next frames.
static std::vector<float> heard(AudioMixer& mixer, int frames) {
    std::vector<float> both(size_t(frames * 2)), left(static_cast<size_t>(frames));
    mixer.render(both.data(), frames);
    for (size_t i = 0; i < left.size(); ++i)
        left[i] = both[i * 2];
    return left;
}

TEST(AudioMixerTest, JoinsClipsWithoutAGapAndEndsOnTheSample) {
    AudioMixer mixer;
    const auto bus = mixer.addBus();
    const auto voice = mixer.play(bus, {ramp(100), nullptr, ramp(50, 0.5)}, 0.5);
    const auto samples = heard(mixer, 149);
    for (int i = 0; i < 149; ++i)
        ASSERT_FLOAT_EQ(samples[size_t(i)], i < 100 ? float(i) / 2048 : 0.25f + float(i - 100) / 2048) << i;
    EXPECT_TRUE(mixer.isPlaying(voice));
    heard(mixer, 1);
    EXPECT_FALSE(mixer.isPlaying(voice));
    EXPECT_EQ(heard(mixer, 1).front(), 0);
    EXPECT_EQ(mixer.play(bus, {nullptr}), 0u);
}

TEST(AudioMixerTest, PitchRateLoopAndClipping) {
    AudioMixer mixer;
    const auto bus = mixer.addBus();
    mixer.setPitch(bus, 0.75);
    const auto slow = mixer.play(bus, {ramp(64, 0, AudioMixer::sampleRate * 2)}, 1, true);
    const auto samples = heard(mixer, 600); // 1.5 source frames each, across blocks and rounds
    for (int i : {1, 2, 41, 42, 43, 128, 599}) {
        const double place = std::fmod(i * 1.5, 64);
        // halfway between the last sample and the first of the next round
        const double expected = place > 63 ? 63.0 / 2 : place;
        EXPECT_NEAR(samples[size_t(i)], expected / 1024, 1e-6) << i;
    }
    mixer.stop(slow);
    mixer.play(bus, {ramp(10, 0.8f), nullptr});
    mixer.play(bus, {ramp(10, 0.8f), nullptr});
    EXPECT_EQ(heard(mixer, 1).front(), 1);
}

TEST(AudioMixerTest, SilentSoundsKeepTheirTime) {
    // Two lists at odd rates, one heard and one not, have to end with the same sample
    AudioMixer mixer;
    const auto loud = mixer.addBus(), silent = mixer.addBus();
    mixer.setVolume(silent, 0);
    std::array<AudioMixer::VoiceId, 2> voices{};
    for (const auto& [bus, voice] : {std::pair(loud, &voices[0]), {silent, &voices[1]}}) {
        mixer.setPitch(bus, 0.7);
        *voice = mixer.play(bus, {ramp(1000, 0, 44100), ramp(333, 0, 22050)});
    }
    int frames = 0;
    for (; mixer.isPlaying(voices[0]) && frames < 9000; frames += 7) {
        EXPECT_TRUE(mixer.isPlaying(voices[1])) << frames;
        heard(mixer, 7);
    }
    EXPECT_FALSE(mixer.isPlaying(voices[1])) << frames;
    EXPECT_FALSE(mixer.isAudible());
}

TEST(AudioMixerTest, ATakenMixerEndsItsOldestSoundAndKeepsMusic) {
    AudioMixer mixer(3);
    const auto bus = mixer.addBus();
    const auto music = mixer.play(bus, {ramp(99)}, 1, true);
    const auto first = mixer.play(bus, {ramp(99)}), second = mixer.play(bus, {ramp(99)});
    const auto third = mixer.play(bus, {ramp(99)});
    EXPECT_TRUE(mixer.isPlaying(music));
    EXPECT_FALSE(mixer.isPlaying(first));
    EXPECT_TRUE(mixer.isPlaying(second) && mixer.isPlaying(third));
}

TEST(AudioMixerTest, VolumeGlidesAndHooksChangeBlocksInOrder) {
    const auto mixer = std::make_shared<AudioMixer>();
    const auto bus = mixer->addBus();
    mixer->play(bus, {AudioClip::fromSamples("one", 48000, 1, std::vector<float>(10, 0.5f))}, 1, true);
    heard(*mixer, 10);
    mixer->setVolume(bus, 0);
    const auto glide = heard(*mixer, 100);
    EXPECT_NEAR(glide[49], 0.25, 1e-6);
    EXPECT_EQ(glide[99], 0);
    {
        const AudioHook second(mixer, mixer->addHook(bus, 1000, [](AudioBlock block) {
            for (int i = 0; i < block.count; ++i)
                block.samples[i] *= 2;
        }));
        const AudioHook first(mixer, mixer->addHook(bus, -1000, [](AudioBlock block) {
            EXPECT_EQ(block.channels, 2);
            std::fill_n(block.samples, block.count, 0.125f);
        }));
        EXPECT_EQ(heard(*mixer, 5)[4], 0.25f);
    }
    EXPECT_EQ(heard(*mixer, 5)[4], 0);
}

TEST(AudioMixerTest, MusicMayBeAPartOfItsOwn) {
    using Part = AudioMixer::Part;
    const auto mixer = std::make_shared<AudioMixer>();
    const auto tone = [](float value) {
        return AudioClip::fromSamples("tone", AudioMixer::sampleRate, 1, std::vector<float>(1000, value));
    };
    const auto music = mixer->addBus(), sounds = mixer->addBus();
    mixer->setMusic(music, true);
    mixer->play(music, {tone(0.5f)}, 1, true);
    const auto sound = mixer->play(sounds, {tone(0.25f)});
    std::vector<float> samples(200);
    const auto musicHeard = [&] {
        mixer->render(samples.data(), 100, Part::Music);
        return samples.back();
    };
    EXPECT_EQ(heard(*mixer, 100).back(), 0.75f);
    EXPECT_EQ(musicHeard(), 0);

    mixer->setMusicApart(true);
    EXPECT_EQ(heard(*mixer, 100).back(), 0.25f);
    EXPECT_EQ(musicHeard(), 0.5f);
    {
        const AudioHook all(mixer, mixer->addHook(nullptr, 0, [](AudioBlock) {}));
        EXPECT_EQ(heard(*mixer, 100).back(), 0.75f) << "hooks of the whole mix get all of it";
    }
    mixer->skip(1);
    EXPECT_FALSE(mixer->isPlaying(sound));
    EXPECT_FALSE(mixer->isAudible());
    EXPECT_TRUE(mixer->isAudible(Part::Music));
}

TEST(AudioMixerTest, MusicThatIsStoppedFadesWithinABlock) {
    AudioMixer mixer;
    const auto bus = mixer.addBus();
    mixer.setMusic(bus, true);
    const auto tone =
        AudioClip::fromSamples("tone", AudioMixer::sampleRate, 1, std::vector<float>(1000, 0.5f));
    for (const bool isRemoved : {false, true}) {
        const auto voice = mixer.play(bus, {tone}, 1, true);
        EXPECT_EQ(heard(mixer, 100).back(), 0.5f);
        isRemoved ? mixer.removeBus(bus) : mixer.stop(voice);
        EXPECT_FALSE(mixer.isPlaying(voice));
        const auto end = heard(mixer, 100);
        for (size_t i = 1; i < end.size(); ++i)
            EXPECT_NEAR(end[i], end[i - 1], 0.006) << i;
        EXPECT_NEAR(end.front(), 0.5, 0.006);
        EXPECT_EQ(end.back(), 0);
        EXPECT_TRUE(mixer.isIdle());
        EXPECT_EQ(heard(mixer, 100).back(), 0);
    }
}

TEST(AudioMixerTest, ALongSleepCostsNothing) {
    AudioMixer mixer;
    const auto bus = mixer.addBus();
    int blocks = 0;
    mixer.addHook(bus, 0, [&](AudioBlock) { ++blocks; });
    const auto music = mixer.play(bus, {ramp(48000)}, 1, true);
    const auto sound = mixer.play(bus, {ramp(48000)});
    mixer.skip(24 * 3600);
    EXPECT_TRUE(mixer.isPlaying(music));
    EXPECT_FALSE(mixer.isPlaying(sound));
    EXPECT_LT(blocks, 100);
}

static QByteArray wav(int encoding, int bits, const QByteArray& data, int channels = 1) {
    QByteArray file("RIFF????WAVEjunk\3\0\0\0abc\0fmt \x10\0\0\0", 32);
    const auto add = [&file](auto value) {
        value = qToLittleEndian(value);
        file.append(reinterpret_cast<const char*>(&value), sizeof value);
    };
    add(quint16(encoding));
    add(quint16(channels));
    add(quint32(8000));
    add(quint32(8000 * channels * bits / 8));
    add(quint16(channels * bits / 8));
    add(quint16(bits));
    file += "data";
    add(quint32(data.size()));
    return file + data;
}

TEST(AudioClipTest, ReadsWavFilesAndRefusesBrokenOnes) {
    const QTemporaryDir folder;
    const auto load = [&](const QByteArray& bytes) {
        QFile file(folder.filePath("clip.wav"));
        EXPECT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(bytes);
        file.close();
        return AudioClip::load(file.fileName());
    };
    const std::pair<QByteArray, int> halves[] = {
        {QByteArray("\xc0\x40", 2), 8},
        {QByteArray("\0\x40\0\xc0", 4), 16},
        {QByteArray("\0\0\x40\0\0\xc0", 6), 24},
        {QByteArray("\0\0\0\x40\0\0\0\xc0", 8), 32},
    };
    for (const auto& [data, bits] : halves) {
        const auto clip = load(wav(1, bits, data));
        ASSERT_TRUE(clip) << bits;
        EXPECT_EQ(clip->samples(), (std::vector<float>{0.5, -0.5})) << bits;
        EXPECT_EQ(clip->length(), 2 / 8000.0);
    }
    EXPECT_EQ(load(wav(3, 32, QByteArray("\0\0\0\x3f", 4)))->samples(), std::vector<float>{0.5});
    QByteArray cut = wav(1, 16, QByteArray(100, 'x'), 2);
    cut.chop(50);
    EXPECT_EQ(load(cut)->frames(), 12) << "only what is there";

    EXPECT_FALSE(AudioClip::load("/no/such.wav"));
    for (const QByteArray& broken :
         {QByteArray(), QByteArray("RIFF"), wav(2, 4, "abc"), wav(1, 16, "ab", 0), wav(1, 16, "").left(40)})
        EXPECT_FALSE(load(broken));
}

class AudioSourceTest : public HostTest {
protected:
    void run(double seconds) { loop.stepFor(seconds, 0.05); }
    AudioSource* source = make(root)->add<AudioSource>();
    AudioClipPtr second = ramp(48000);
};

TEST_F(AudioSourceTest, TimePassesWithoutADeviceAndEndsCome) {
    QObject::connect(source, &AudioSource::finished, [this] { calls << "finished"; });
    source->setClip(second);
    EXPECT_EQ(source->length(), 1);
    source->play();
    run(0.9);
    source->play(); // from its start again
    run(0.95);
    EXPECT_TRUE(source->isPlaying());
    EXPECT_EQ(taken(), QStringList());
    run(0.1);
    EXPECT_FALSE(source->isPlaying());
    EXPECT_EQ(taken(), QStringList{"finished"});

    source->playAll({ramp(24000), nullptr, ramp(24000)}, [this] { calls << "list"; });
    source->playAll({nullptr}, [this] { calls << "nothing"; });
    run(0.5);
    EXPECT_EQ(taken(), QStringList{"nothing"});
    run(0.55);
    EXPECT_EQ(taken(), QStringList{"list"});

    source->loop = true;
    source->play();
    run(3.5);
    EXPECT_TRUE(source->isPlaying());
    source->object()->setActive(false);
    EXPECT_FALSE(source->isPlaying());
    source->play();
    EXPECT_FALSE(source->isPlaying()) << "an inactive source is silent";
    run(1);
    EXPECT_EQ(taken(), QStringList());
}

TEST_F(AudioSourceTest, FadesFollowTheFrames) {
    source->setVolume(0);
    source->fadeTo(0.8, 1);
    run(0.5);
    EXPECT_NEAR(source->volume(), 0.4, 1e-9);
    run(0.5);
    EXPECT_EQ(source->volume(), 0.8);
}

TEST_F(AudioSourceTest, TheSyntheticMicrophoneIsHeardThroughASource) {
    Audio& audio = *Audio::instance();
    audio.setMicrophone(
        std::make_unique<SyntheticMicrophone>([](double time) { return time < 0.1 ? 0.5f : 0.25f; }));
    Microphone& microphone = audio.microphone();
    EXPECT_FALSE(microphone.start("another"));
    EXPECT_FALSE(microphone.isRecording());
    source->setClip(microphone.start(microphone.devices().first()));
    EXPECT_TRUE(microphone.isRecording());
    std::vector<float> captured;
    const AudioHook capture = source->addHook(0, [&](AudioBlock block) {
        for (int i = 0; i < block.count; i += block.channels)
            captured.push_back(block.samples[i]);
    });
    source->play();
    run(0.2);
    ASSERT_EQ(captured.size(), 9600u);
    EXPECT_EQ(captured[4799], 0.5f);
    EXPECT_EQ(captured[4800], 0.25f);
    microphone.stop();
    EXPECT_FALSE(microphone.isRecording());
    run(0.1);
    EXPECT_EQ(captured.back(), 0);
    EXPECT_TRUE(source->isPlaying()) << "live sound has no end";
}
