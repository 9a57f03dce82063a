#include "App/Application.h"
#include "Core/App/Feature.h"
#include "Core/Device/AppDevice.h"
#include "DevTools/Menu/DeveloperMenu.h"
#include "Host/Device/RecordingDevice.h"
#include "Host/Log/Log.h"
#include "InputDriver.h"
#include "UI/Panels/UiManager.h"

#include <gtest/gtest.h>

#include <QQuickItem>

//! Each developer page in the real app, opened as a developer does.
TEST(DeveloperScreens, AllOpenAndBackLeadsOut) {
    const host::RecordingDevice device;
    appDevice() = device.device();
    QStringList faults;
    const auto listening = host::onLog([&faults](const host::LogEntry& entry) {
        if (entry.text.contains(".qml") || entry.kind == host::LogKind::Exception) faults << entry.text;
    });
    Application app(host::FrameLoop::Mode::ByHand);
    ASSERT_TRUE(app.start());
    UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20); // there is no server to load from
    InputDriver user(app.window());
    user.wait(0.1);
    const auto look = [&user](const QString& name) {
        const QString folder = qEnvironmentVariable("VELK_SCREENSHOTS");
        if (!folder.isEmpty()) user.screenshot(folder + '/' + name + ".png");
    };

    user.key(Qt::Key_F2);
    for (const Feature::DeveloperScreen& screen : Feature::developerScreens()) {
        const QString page = screen.title;
        SCOPED_TRACE(page.toStdString());
        ASSERT_TRUE(user.waitFor(page));
        look("DeveloperMenu");
        ASSERT_TRUE(user.click(page));
        user.wait(0.5);
        EXPECT_EQ(host::Scenes::instance()->find<DeveloperMenu>(true)->screen(), screen.file.toString());
        look(page);
        if (QQuickItem* dice = user.findText("Roll these")) user.click(dice); // there is no table
        user.key(Qt::Key_Escape);
        user.wait(0.1);
    }
    user.key(Qt::Key_F2);
    user.wait(0.1);
    EXPECT_FALSE(user.find("Aids"));
    EXPECT_EQ(faults, QStringList());
}
