#include "App/Application.h"
#include "DevTools/PopupBench/PopupTestManager.h"
#include "InputDriver.h"
#include "UI/Panels/UiManager.h"

#include <gtest/gtest.h>

//! The whole app in real time: its developer menu leads to the bench, which tests the app's own popups.
TEST(DeveloperMenu, LeadsToThePopupBench) {
    Application app{host::FrameLoop::Mode::Patient};
    ASSERT_TRUE(app.start());
    UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20); // there is no server to load from
    InputDriver user(app.window());
    user.wait(0.2);
    user.key(Qt::Key_F2);
    ASSERT_TRUE(user.waitFor("Popup bench"));
    user.wait(0.2);
    user.click("Popup bench");
    PopupTestManager* bench = nullptr;
    ASSERT_TRUE(user.waitFor([&] { return bench = app.scenes().find<PopupTestManager>(); }));
    user.wait(0.1);
    bench->run("RunBannerTests");
    EXPECT_TRUE(user.waitFor([&] { return bench->passed() + bench->failed() >= 2; }, 10));
    EXPECT_EQ(bench->failed(), 0) << bench->results().join('\n').toStdString();

    // The back key leaves the bench, then the menu
    EXPECT_TRUE(user.waitFor([] { return !PopupManager::Instance()->HasActivePopup(); }, 2));
    user.key(Qt::Key_Escape);
    EXPECT_TRUE(user.waitFor([&] { return !app.scenes().find<PopupTestManager>(); }, 2));
    EXPECT_TRUE(user.find("Popup bench"));
    user.key(Qt::Key_Escape);
    EXPECT_TRUE(user.waitFor([&] { return !user.find("Popup bench"); }, 2));
}
