#include "Lobby/Login/PanelFirstPanel.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Lobby/Support/Reports/ReportBugPanel.h"
#include "UI/Connection/NetworkConnectionCheck.h"
#include "UI/Pages/Neighbours.h"

namespace {

//! Somebody whose connection breaks while they look around.
class CutConnectionTest : public LobbyTest {
protected:
    void cut() {
        server().faults().add({.drop = true});
        server().setSocketFaults({.refuse = true});
        server().run([](platform::World& world) { world.socket.disconnect(0, {}); });
        ASSERT_TRUE(user().waitFor([] { return !NetworkConnectionCheck::isAppOnline(); }));
    }
    void restore() {
        server().faults().clear();
        server().setSocketFaults({});
    }
    //! With nothing above it.
    bool isOnMenu() {
        const auto& menu = *panel<MainMenuPanel>(PanelType::PanelMainMenu20);
        const auto* lottery = dynamic_cast<host::SceneComponent*>(neighbours::find<LotteryHooks>());
        return menu.isShown() && !menu.isDailyRewardOpen() && !menu.isInboxOpen() && !menu.isMenuOpen() &&
               !lottery->isShown() && !ReportBugPanel::Instance()->property("isOpen").toBool() &&
               shownPanels() == panelsOfMenu;
    }
    static qsizetype shownPanels() {
        const auto& panels = UiManager::Instance()->PanelDictionary;
        return std::ranges::count_if(panels, [](const auto& panel) { return panel && panel->isShown(); });
    }

    qsizetype panelsOfMenu = 0;
};

struct Way {
    const char* name;
    QStringList taps; //!< on the menu; parts by name, or by what can be read on them
};

TEST_F(CutConnectionTest, NoPageTrapsTheUser) {
    start();
    window().resize({412, 915});
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    ASSERT_TRUE(user().waitFor([] { return NetworkConnectionCheck::isAppOnline(); }));
    user().wait(1.5); // all games are in
    panelsOfMenu = shownPanels();
    cut();
    const QString drawer = "menuButton", rewards = "dailyReward";
    const std::vector<Way> ways = {
        {"match", {"game0", "online"}},
        {"rooms", {"rooms", "BtnOffline", "تخته نرد"}},
        {"lottery", {"game0", "showLottery", "برترین‌ها"}},
        {"calendar", {rewards, "day1"}},
        {"wheel", {rewards, "گردونه", "spin"}},
        {"videos", {rewards, "ویدیو", "video0/watch"}},
        {"channels", {rewards, "کانال‌ها"}},
        {"invite", {rewards, "دعوت"}},
        {"mining", {rewards, "معدن"}},
        {"profile", {drawer, "sideMenu/profile", "editProfile", "saveProfile"}},
        {"pictures", {drawer, "sideMenu/profile", "editProfile", "editPicture"}},
        {"email", {drawer, "sideMenu/profile", "editProfile", "editEmail"}},
        {"inbox", {drawer, "sideMenu/inbox"}},
        {"settings", {drawer, "sideMenu/settings", "sound", "save"}},
        {"report", {drawer, "sideMenu/reportBug"}},
        {"contact", {drawer, "sideMenu/contact"}},
        {"sign-in", {drawer, "sideMenu/signIn"}},
        {"tickets", {"پشتیبانی", "supportTickets"}},
        {"support-chat", {"supportChat"}},
        {"shop", {"فروشگاه"}},
        {"chats", {"دوستان"}},
        {"friends", {"socialPlaces"}},
        {"ranking", {"برترین‌ها"}},
    };
    for (const Way& way : ways) {
        SCOPED_TRACE(way.name);
        for (const QString& step : way.taps) {
            QQuickItem* part = nullptr;
            ASSERT_TRUE(user().waitFor([&] {
                part = user().find(step);
                if (!part) part = user().findText(step);
                return part != nullptr;
            })) << step.toStdString();
            user().wait(0.6);
            user().click(part);
            EXPECT_TRUE(isFree()) << step.toStdString();
        }
        user().wait(0.6);
        shot(QStringLiteral("cut-") + way.name);
        // The back key does nothing there
        if (isShown(PanelType::PanelLogin11)) panel<PanelFirstPanel>(PanelType::PanelLogin11)->ShowMainMenu();
        if (QQuickItem* button = user().findText("OK")) user().click(button); // dialogs want an answer
        for (int steps = 0; !isOnMenu(); ++steps) {
            ASSERT_LT(steps, 4);
            user().key(Qt::Key_Escape);
            user().wait(0.6);
        }
    }

    // The page that failed fills by itself or at a touch once there is a connection again
    restore();
    ASSERT_TRUE(user().waitFor([] { return NetworkConnectionCheck::isAppOnline(); }, 60));
    if (user().find("loadRanking")) user().click("loadRanking");
    EXPECT_TRUE(user().waitFor("ownRank"));
    shot("cut-restored");
}

} // namespace
