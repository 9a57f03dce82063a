#include "Core/Device/AppDevice.h"
#include "Core/Records/LocalData.h"
#include "Domain/Market/StoreChannel.h"
#include "Host/Device/RecordingDevice.h"
#include "Lobby/Menu/RateUsPopup.h"
#include "QtPrinters.h"

#include <gtest/gtest.h>

namespace {

using Result = StoreChannelActionResult;

class MarketTest : public testing::Test {
protected:
    MarketTest() { appDevice() = device.device(); }
    ~MarketTest() override { appDevice() = kept; }

    const host::Device kept = appDevice();
    host::RecordingDevice device;
};

TEST_F(MarketTest, KindByTheBuildsSymbols) {
    const std::pair<List<QString>, StoreKind> cases[] = {
        {{"STORE_BAZAAR"}, StoreKind::Bazaar},
        {{"OTHER", "STORE_STEAM"}, StoreKind::Steam},
        {{"STORE_BAZAAR", "STORE_MYKET"}, StoreKind::Fake},
        {{}, StoreKind::Fake},
    };
    for (const auto& [symbols, kind] : cases)
        EXPECT_EQ(StoreKindResolver::FromDefines(symbols), kind);
    EXPECT_EQ(StoreChannelManager::Current().Kind(), StoreKind::Bazaar);
}

TEST_F(MarketTest, PagesOfTheMarkets) {
    const auto bazaar = StoreChannelFactory::Create(StoreKind::Bazaar);
    EXPECT_EQ(bazaar->OpenRatePage(), Result::Success);
    EXPECT_EQ(StoreChannelFactory::Create(StoreKind::Myket)->OpenRatePage(), Result::Success);
    ASSERT_EQ(device.links->intents.size(), 2u);
    EXPECT_EQ(device.links->intents[0].uri, QUrl("bazaar://details?id=com.velkco.velk"));
    EXPECT_EQ(device.links->intents[0].action, host::MarketIntent::Action::Edit);
    EXPECT_EQ(device.links->intents[0].package, "com.farsitel.bazaar");
    EXPECT_EQ(device.links->intents[1].uri, QUrl("myket://comment?id=com.velkco.velk"));
    EXPECT_EQ(device.links->intents[1].package, "");

    EXPECT_EQ(bazaar->ShareApp("hello"), Result::Success);
    EXPECT_EQ(device.shareSheet->shared.at(0).first, "hello\n" + bazaar->ShareUrl());
    device.links->outcome = host::DeviceOutcome::Failed;
    EXPECT_EQ(bazaar->OpenUpdatePage(), Result::Failed);

    const auto google = StoreChannelFactory::Create(StoreKind::GooglePlay);
    EXPECT_FALSE(google->SupportsUpdate());
    EXPECT_EQ(google->OpenAppPage(), Result::Unsupported);
    EXPECT_EQ(google->ShareApp("hello"), Result::Unsupported);
}

TEST_F(MarketTest, MatchesTheServersMarkets) {
    const struct {
        StoreKind store;
        const char *name, *description;
        bool matches;
    } cases[] = {
        {StoreKind::Bazaar, "Cafe Bazaar", "", true}, {StoreKind::Bazaar, "", "کافه بازار", true},
        {StoreKind::Myket, "Cafe Bazaar", "", false}, {StoreKind::Myket, "", "مایکت", true},
        {StoreKind::GooglePlay, "Google", "", false}, {StoreKind::Bazaar, "", "", false},
    };
    for (const auto& one : cases)
        EXPECT_EQ(MarketPlatformMatcher::MatchesStore(one.store, one.name, one.description, {}), one.matches)
            << one.name << one.description;
}

TEST(RateUs, AsksAtWideningIntervals) {
    const struct {
        int later, played;
        bool rated, due;
    } cases[] = {{0, 6, false, false}, {0, 7, false, true},      {1, 13, false, false}, {1, 14, false, true},
                 {2, 33, false, true}, {-1, 1000, false, false}, {0, 1000, true, false}};
    for (const auto& one : cases)
        EXPECT_EQ(RateUsPopup::isDue({.rateUs = one.rated,
                                      .rateUsLaterCounter = one.later,
                                      .rateUsGamePlayedCounter = one.played}),
                  one.due)
            << one.later << " " << one.played;
}

} // namespace
