#include "Host/HostFixture.h"

#include "UI/Popups/PopupSoundManager.h"

using host::AudioSource;

struct PopupSoundTest : HostTest {
    PopupSoundTest() {
        sounds->SetConfig(&config);
        config.toastDefaultSound = config.dialogShowSound = config.loadingShowSound =
            QUrl("qrc:/assets/sounds/popups/BannerShow.wav");
        config.masterVolume = 0.5;
    }
    //! Volumes of what sounds now, in the order of the sources.
    QStringList heard() {
        QStringList volumes;
        for (host::SceneComponent* component : sounds->object()->components())
            if (auto* source = dynamic_cast<AudioSource*>(component); source && source->isPlaying())
                volumes << QString::number(source->volume());
        return volumes;
    }
    PopupSoundConfig config;
    PopupSoundManager* sounds = PopupSoundManager::Instance();
};

TEST_F(PopupSoundTest, FiveAtOnceAtTheirKindsVolumes) {
    EXPECT_TRUE(sounds->PlayLoadingShow());
    EXPECT_TRUE(sounds->PlayToastSound(ToastType::Success)) << "the default clip stands in";
    for (int i = 0; i < 3; ++i)
        sounds->PlayDialogShow();
    EXPECT_EQ(heard(), QStringList({"0.5", "0.4", "0.5", "0.5", "0.5"}));
    sounds->PlayToastSound(ToastType::Default); // cuts off the first
    EXPECT_EQ(heard(), QStringList({"0.4", "0.4", "0.5", "0.5", "0.5"}));
}

TEST_F(PopupSoundTest, MissingAndMutedSoundsAreSilent) {
    EXPECT_FALSE(sounds->PlayBannerShow());
    sounds->IsMuted = true;
    EXPECT_FALSE(sounds->PlayDialogShow());
    EXPECT_EQ(heard(), QStringList());
}
