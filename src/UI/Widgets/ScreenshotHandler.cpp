#include "UI/Widgets/ScreenshotHandler.h"

#include "Core/Records/DateTime.h"
#include "Host/Files/AppFolders.h"
#include "Host/Files/FileReplace.h"
#include "Host/Frame/DeviceTime.h"
#include "Host/Frame/FrameLoop.h"
#include "Host/Input/Input.h"
#include "Host/Layout/Pictures.h"
#include "Logging/VelkLog.h"

#include <QDir>

#include <algorithm>

QString ScreenshotHandler::GetSaveDirectoryStatic(const QString& folder) {
    return host::persistentFolder() + '/' + folder;
}

void ScreenshotHandler::onFrame() {
    const host::Input* input = host::Input::instance();
    if (!input) return;
    // Fingers never land all in one frame: the third one counts
    const auto& touches = input->touches();
    const bool thirdFinger =
        touches.size() == 3 &&
        std::any_of(touches.begin(), touches.end(), [](const auto& touch) { return touch.began; });
    if (input->wentDown(screenshotKey) || thirdFinger) TakeGameScreenshot();
}

void ScreenshotHandler::TakeGameScreenshot() {
    if (!isCapturing()) m_capture = startRoutine(capture());
}

host::Routine ScreenshotHandler::capture() {
    co_await host::endOfFrame(); // by then the frame is drawn
    save();
}

void ScreenshotHandler::save() {
    const auto failed = [](const QString& why) {
        VelkLog::Error("<color=red>✗ Screenshot Failed:</color> " + why);
    };
    QQuickWindow* window = object()->window();
    if (!window) return failed("there is no window");
    const QImage picture = host::captureScreen(*window).convertToFormat(QImage::Format_RGB888);
    if (picture.isNull()) return failed("the window shows nothing");
    if (!QDir().mkpath(cachedSaveDirectory)) return failed("cannot make the folder " + cachedSaveDirectory);
    const DateTime now = host::deviceNow();
    const QString path = cachedSaveDirectory + "/Velk_Game_" +
                         now.toLocal().toQDateTime().toString("yyyy-MM-dd_HH-mm-ss") + ".png";
    const auto written = host::writeFileAtomically(path, host::encodePng(picture));
    if (!written) return failed(written.error);
    VelkLog::Log("<color=green>✓ Game Screenshot Saved:</color> " + path);
}
