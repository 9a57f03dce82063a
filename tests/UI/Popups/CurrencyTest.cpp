#include "PopupFixture.h"

#include "Host/Audio/Audio.h"
#include "UI/Currency/CurrencyAnimationManager.h"
#include "UI/Currency/WalletView.h"
#include "UI/Panels/UiManager.h"
#include "UI/Sound/SoundManager.h"

struct CurrencyFlightTest : PopupTest {
    CurrencyFlightTest() : PopupTest("Flights.qml") {
        flights = CurrencyAnimationManager::Instance();
        target = user.find("counter");
        counter = static_cast<host::SceneObject*>(target)->component<CurrencyTargetUI>();
        loop.stepFor(0.2); // the icons are made
    }
    //! Icons that fly now.
    int flying() const {
        int count = 0;
        const auto items = flights->mainCanvas->childItems();
        for (const QQuickItem* item : items)
            count += item->isVisible();
        return count;
    }
    CurrencyAnimationManager* flights = nullptr;
    QQuickItem* target = nullptr;
    CurrencyTargetUI* counter = nullptr;
    int completed = 0;
    OwnedCallback done{&loop, [this] { ++completed; }};
};

TEST_F(CurrencyFlightTest, SharesAddUpToTheTotal) {
    struct Case {
        int icons, flying;
        qint64 total, before;
        const char* after;
    };
    const Case cases[] = {{3, 3, 10, 100, "110"},
                          {50, 20, 999, 0, "999"},
                          {7, 7, -3, 10, "7"},
                          {5, 5, 0, 42, "42"},
                          {4, 4, 9'000'000'000'000'001, 0, "9000000000.0M"}};
    for (const Case& test : cases) {
        SCOPED_TRACE(test.total);
        completed = 0;
        flights->PlayFromUiRectToTargetRect(CurrencyType::Coin, target, target, test.icons, test.total,
                                            test.before, done);
        EXPECT_EQ(counter->text(), CurrencyTargetUI::FormatNumber(test.before));
        loop.stepFor(0.98); // the last one has started, the first has not yet landed
        EXPECT_EQ(flying(), test.flying);
        EXPECT_EQ(completed, 0);
        loop.stepFor(1.6);
        EXPECT_EQ(flying(), 0);
        EXPECT_EQ(completed, 1);
        EXPECT_EQ(counter->text(), test.after);
        EXPECT_EQ(target->scale(), 1);
    }
}

// Ten players' stakes fly at once
TEST_F(CurrencyFlightTest, ThoseThatLandTogetherAreAsLoudAsOne) {
    auto* sounds = new host::SceneObject(scenes.rootAt(0));
    sounds->add<SoundManager>()->playOnStart = false;
    const auto loudest = [&](int players) {
        for (int player = 0; player < players; ++player)
            flights->PlayFromUiRectToTargetRect(CurrencyType::Coin, target, target, 5, 0);
        float peak = 0;
        for (double time = 0; time < 2; time += frame) {
            loop.step(frame);
            std::array<float, 2 * host::AudioMixer::sampleRate / 60> heard;
            host::Audio::instance()->mixer()->render(heard.data(), int(heard.size() / 2));
            peak = std::max(peak, std::ranges::max(heard));
        }
        return peak;
    };
    const float one = loudest(1);
    EXPECT_GT(one, 0.1f);
    EXPECT_EQ(loudest(10), one);
}

//! A menu panel that counts how often its wallet is read.
struct Wallet : PanelBase, WalletView {
    QCoro::Task<> GetUserMainUnit() override {
        ++reads;
        co_return;
    }
    int reads = 0;
};

TEST_F(CurrencyFlightTest, EndsWithAFreshWallet) {
    auto* page = new host::SceneObject(scenes.rootAt(0));
    auto* wallet = page->add<Wallet>();
    wallet->typePanel = PanelType::PanelMainMenu20;
    auto* panels = new UiManager;
    panels->setPanelList({wallet});
    panels->FirstShowingPanel = PanelType::PanelMainMenu20;
    auto* app = new host::SceneObject(scenes.rootAt(0));
    app->setActive(false);
    panels->setParent(app);
    app->setActive(true);

    // Nothing to fly: at once
    flights->PlayFromTransformToDefaultCurrencyPos(CurrencyType::Coin, {}, -1, 10, 0, done);
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(wallet->reads, 1);
    flights->PlayFromTransformToDefaultCurrencyPos(CurrencyType::Star, {}, 2, 10, 0, done);
    loop.stepFor(1.5);
    EXPECT_EQ(completed, 2);
    EXPECT_EQ(wallet->reads, 2);
    // What cannot fly never calls back
    flights->PlayFromUiRectToDefaultCurrencyPos(CurrencyType::Coin, nullptr, 2, 10, 0, done);
    loop.stepFor(1.5);
    EXPECT_EQ(completed, 2);
}

TEST_F(CurrencyFlightTest, LooksHalfWay) {
    click("To this page's counter");
    loop.stepFor(0.35);
    screenshot("flight-scattered");
    loop.stepFor(0.5);
    EXPECT_EQ(flying(), 10);
    screenshot("flight-half-way");
    loop.stepFor(1.2);
    EXPECT_EQ(counter->text(), "1.5K");
}

TEST(CurrencyCounter, Format) {
    const std::pair<qint64, const char*> cases[] = {
        {0, "0"},          {999, "999"},        {1000, "1.0K"},          {1250, "1.3K"}, {999999, "1000.0K"},
        {1000000, "1.0M"}, {12345678, "12.3M"}, {-1234567, "-1,234,567"}};
    for (const auto& [value, text] : cases)
        EXPECT_EQ(CurrencyTargetUI::FormatNumber(value), text);
}
