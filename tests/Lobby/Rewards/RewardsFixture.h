#pragma once

#include "Host/Scene/Scenes.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Lobby/Rewards/DailyRewardPanel.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "UI/Popups/PopupManager.h"

//! A player who comes back to the rewards some hours after the first visit, and the server's view of the
//! same.
class RewardsTest : public LobbyTest {
protected:
    using Unit = platform::Unit;

    void SetUp() override {
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        own = root().userData->user->Id;
        // Some hours later, and an hour after the wheel's last ticket: nothing new comes during a test
        double hours = 0;
        server().run([&](platform::World& world) {
            const DateTime now = world.server.clock.now();
            hours = 13 - (now - now.dayStart()).totalHours();
        });
        comeBackAfter(hours < 5 ? hours + 24 : hours);
    }
    void comeBackAfter(double hours) {
        stop();
        server().run(
            [=](platform::World& world) { world.server.clock.advance(TimeSpan::fromSeconds(hours * 3600)); });
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        user().wait(0.5);
    }
    void openHub() {
        ASSERT_TRUE(user().waitFor("dailyReward"));
        ASSERT_TRUE(user().click("dailyReward"));
        ASSERT_TRUE(user().waitFor("rewardSections"));
        user().wait(0.4);
    }
    //! Touches a tab of the hub.
    void open(DailyRewardPanel::Section section) {
        const QQuickItem* bar = user().find("rewardSections");
        ASSERT_TRUE(bar);
        const double step = (bar->width() - 60) / 6;
        user().click(bar->mapToScene({bar->width() - 30 - (int(section) + 0.5) * step, 90}));
        ASSERT_EQ(component<DailyRewardPanel>().section(), section);
        user().wait(0.5);
    }
    template <class T>
    T& component() {
        return *host::Scenes::instance()->find<T>();
    }
    static QString text(qint64 amount) { return CurrencyTargetUI::FormatNumber(amount); }
    qint64 balance(Unit unit) {
        qint64 amount = 0;
        server().run([&](platform::World& world) { amount = world.wallet.amount(own, unit); });
        return amount;
    }
    std::array<qint64, 4> balances() {
        return {0, balance(Unit::Coin), balance(Unit::Gem), balance(Unit::Ticket)};
    }

    int own = 0;
};
