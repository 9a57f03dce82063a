#include "Host/HostFixture.h"

#include "Core/App/VelkManager.h"
#include "Host/Audio/Audio.h"
#include "UI/Sound/SoundManager.h"

#include <cmath>
#include <set>

using host::AudioClip;
using host::AudioClipPtr;

namespace {

//! The same value throughout: what is heard tells which sounds play, and how loud.
AudioClipPtr flat(float value, double seconds = 10) {
    return AudioClip::fromSamples(QString::number(value), 48000, 1,
                                  std::vector<float>(size_t(seconds * 48000), value));
}

//! Gives what it is told, then the middle.
struct Dice : RandomSource {
    std::vector<int> next;
    double part = 0.5;
    int range(int low, int high) override {
        if (next.empty()) return low;
        const int value = next.front();
        next.erase(next.begin());
        return std::clamp(value, low, high - 1);
    }
    double unit() override { return part; }
};

class SoundTest : public HostTest {
protected:
    SoundTest() {
        sound->soundDatabase = std::make_shared<SoundDatabase>();
        sound->random = &dice;
        sound->playOnStart = false;
        sound->fadeDuration = 1;
        logging = host::onLog([this](const host::LogEntry& entry) { log << entry.text; });
    }
    void start() {
        auto* object = make(root, "Sound");
        object->setActive(false);
        sound->setParent(object);
        object->setActive(true);
        loop.step(0.01);
    }
    void addSound(SoundType type, AudioClipPtr clip, float volume = 1) {
        sound->soundDatabase->sounds.append({type, std::move(clip), volume, 0});
    }
    void addMusic(MusicType type, AudioClipPtr clip, float volume = 1) {
        sound->soundDatabase->music.append({type, std::move(clip), volume});
    }
    //! The sum of all that sounds now. Lets a few milliseconds of it pass.
    double heard() {
        std::array<float, 1024> block{};
        host::Audio::instance()->mixer()->render(block.data(), 512);
        return block[1022];
    }

    Dice dice;
    SoundManager* sound = new SoundManager;
    QStringList log;
    host::LogSubscription logging;
};

} // namespace

TEST_F(SoundTest, TheSixteenthEffectCutsTheFirst) {
    start();
    double all = 0;
    for (int i = 0; i < 16; ++i) {
        const auto value = float(1 << i) / (1 << 18);
        sound->Play(flat(value));
        if (i > 0) all += value;
    }
    EXPECT_NEAR(heard(), all, 1e-7);

    std::set<QString> names;
    auto* holder = root->child("Sound");
    for (host::SceneObject* object : holder->childObjects())
        names.insert(object->objectName());
    EXPECT_EQ(names.size(), 15u);
    EXPECT_EQ(holder->childObjects().size(), 15u);

    sound->StopAllSound();
    EXPECT_EQ(heard(), 0);
    sound->Play(flat(0.25)); // the pool serves on, with the same sources
    EXPECT_NEAR(heard(), 0.25, 1e-6);
    EXPECT_EQ(holder->childObjects().size(), 15u);
}

TEST_F(SoundTest, EffectsByKindChanceSwitchAndPitch) {
    addSound(SoundType::ButtonClick, nullptr);
    addSound(SoundType::ButtonClick, flat(0.25f), 0.5);
    addSound(SoundType::ButtonClick, flat(0.5f));
    auto user = std::make_shared<User>();
    auto* app = make(root, "App");
    app->setActive(false);
    auto* velk = app->add<VelkManager>();
    velk->userData->user = user;
    start();

    const auto plays = [this](int choice) {
        dice.next = {choice};
        sound->StopAllSound();
        sound->Play(SoundType::ButtonClick);
        return heard();
    };
    EXPECT_NEAR(plays(0), 0.125, 1e-6);
    EXPECT_NEAR(plays(1), 0.5, 1e-6);
    sound->SetSoundVolume(0.5);
    EXPECT_NEAR(plays(1), 0.25, 1e-6);
    user->SoundEffect = true;
    EXPECT_NEAR(plays(1), 0.5, 1e-6);
    user->SoundEffect = false;
    sound->SetSoundVolume(1);
    EXPECT_EQ(plays(1), 0);
    user->SoundEffect.reset();
    sound->Play(SoundType::Help);
    EXPECT_TRUE(log.filter("Sound 'Help' not found in database!").size() == 1);

    // A ramp read faster or slower rises faster or slower
    std::vector<float> ramp(48000);
    for (size_t i = 0; i < ramp.size(); ++i)
        ramp[i] = float(i) / 48000;
    const auto clip = AudioClip::fromSamples("ramp", 48000, 1, ramp);
    for (const auto& [chance, pitch] : {std::pair(0.0, 0.8), {0.5, 1.0}, {1.0, 1.2}}) {
        dice.part = chance;
        sound->StopAllSound();
        sound->Play(clip, 1, 0.2f);
        EXPECT_NEAR(heard(), 511 * pitch / 48000, 1e-5) << pitch;
    }
}

TEST_F(SoundTest, MusicCrossfadesAndCanBeStoppedHalfWay) {
    addMusic(MusicType::MainMenu, flat(0.5f), 0.8f);
    addMusic(MusicType::Lobby, flat(0.25f));
    start();
    sound->PlayBackgroundMusic(MusicType::MainMenu);
    loop.stepFor(0.5, 0.01);
    EXPECT_NEAR(heard(), 0.2, 0.01);
    loop.stepFor(1, 0.01);
    EXPECT_NEAR(heard(), 0.4, 1e-6);
    sound->PlayBackgroundMusic(MusicType::MainMenu); // plays already
    EXPECT_NEAR(heard(), 0.4, 1e-6);

    // The old one goes, then the new one comes; stopped on its way in it doesn't come back
    sound->PlayBackgroundMusic(MusicType::Lobby);
    loop.stepFor(0.5, 0.01);
    EXPECT_NEAR(heard(), 0.2, 0.01);
    loop.stepFor(1, 0.01);
    EXPECT_NEAR(heard(), 0.125, 0.01);
    sound->StopBackgroundMusic(true);
    loop.stepFor(0.5, 0.01);
    EXPECT_NEAR(heard(), 0.0625, 0.01);
    loop.stepFor(3, 0.01);
    EXPECT_FALSE(sound->IsMusicPlaying());
    EXPECT_EQ(heard(), 0);

    // Asked for again while it leaves, it returns
    sound->PlayBackgroundMusic(MusicType::Lobby, false);
    sound->StopBackgroundMusic(true);
    loop.stepFor(0.3, 0.01);
    sound->PlayBackgroundMusic(MusicType::Lobby);
    loop.stepFor(3, 0.01);
    EXPECT_NEAR(heard(), 0.25, 1e-6);

    // Turned off while a track comes in: it stays silent
    sound->PlayBackgroundMusic(MusicType::MainMenu);
    loop.stepFor(1.2, 0.01);
    sound->SetMusicVolume(0);
    loop.stepFor(2, 0.01);
    EXPECT_EQ(heard(), 0);
    EXPECT_TRUE(sound->IsMusicPlaying());
    sound->SetMusicVolume(1);

    // No time to fade is no division by it
    sound->fadeDuration = 0;
    sound->PlayBackgroundMusic(flat(0.125f), 1, true, false);
    loop.step(0.01);
    EXPECT_NEAR(heard(), 0.125, 1e-6);
    EXPECT_EQ(sound->CurrentMusicType(), MusicType::MainMenu);
    EXPECT_FALSE(sound->CurrentMusicItem());
}

TEST_F(SoundTest, MusicFollowsAUserWhoIsKnownLater) {
    addMusic(MusicType::MainMenu, flat(0.5f), 0.5f);
    auto* app = make(root, "App");
    app->setActive(false);
    auto* velk = app->add<VelkManager>();
    start();
    sound->PlayBackgroundMusic(MusicType::MainMenu, false);
    EXPECT_NEAR(heard(), 0.25, 1e-6);

    const auto user = velk->userData->user = std::make_shared<User>();
    user->Music = false;
    loop.step(0.01);
    EXPECT_EQ(heard(), 0);
    user->Music = true;
    sound->SetMusicVolume(1);
    EXPECT_NEAR(heard(), 0.25, 1e-6) << "as loud as before";
}

TEST_F(SoundTest, PlaylistGoesRoundForEver) {
    sound->playOnStart = true;
    sound->fadeDuration = 0.1f;
    for (int i = 0; i < 3; ++i)
        addMusic(MusicType(i), flat(0.1f * float(i + 1), 1));
    start();
    QStringList order;
    for (int i = 0; i < 900; ++i) {
        loop.step(0.01);
        const QString name = sound->CurrentMusicItem()->DisplayName();
        if (order.isEmpty() || order.last() != name) order << name;
    }
    ASSERT_GE(order.size(), 7);
    EXPECT_EQ(std::set(order.begin(), order.begin() + 3), (std::set<QString>{"0.1", "0.2", "0.3"}));
    EXPECT_TRUE(sound->IsMusicPlaying());
}

TEST(SoundFiles, EachKindHasItsOwn) {
    const auto shipped = SoundDatabase::shipped();
    for (const auto& kinds : {QMetaEnum::fromType<SoundType>(), QMetaEnum::fromType<MusicType>()})
        for (int i = 0; i < kinds.keyCount(); ++i) {
            const bool isMusic = kinds.name() == QByteArray("MusicType");
            const auto clip = isMusic ? shipped->GetMusic(MusicType(kinds.value(i)))->clip
                                      : shipped->GetSound(SoundType(kinds.value(i)))->clip;
            ASSERT_TRUE(clip) << kinds.key(i);
            const auto samples = clip->samples();
            const float peak = *std::max_element(samples.begin(), samples.end());
            EXPECT_TRUE(peak > 0.3 && peak < 0.95) << kinds.key(i) << peak;
            // Neither an effect's end nor the seam of a track clicks
            EXPECT_LT(std::abs(samples.front() - samples.back()), 0.03) << kinds.key(i);
            EXPECT_LT(clip->length(), isMusic ? 30 : 1) << kinds.key(i);
        }
}
