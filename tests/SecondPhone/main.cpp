//! The app in a process of its own, played from outside: each line of the standard input is a deed or a
//! question, and is answered by a line. An empty answer says that it could not be done.

#include "App/Application.h"
#include "Core/App/VelkManager.h"
#include "Host/Preferences/Preferences.h"
#include "InputDriver.h"
#include "Lobby/Chat/ChatPageController.h"
#include "Network/Api/WebApiClient/DeviceIdentity.h"
#include "UI/Panels/UiManager.h"

#include <QDir>
#include <QGuiApplication>
#include <QQuickItem>
#include <QTemporaryDir>
#include <QTextStream>

#include <poll.h>
#include <unistd.h>

static PanelBase* shownPanel(PanelType type) {
    PanelBase* panel = UiManager::Instance()->PanelDictionary.value(type);
    return panel && panel->isShown() ? panel : nullptr;
}

//! Starts without the questions that a newcomer is asked; gives the user's id.
static QString enter(InputDriver& user) {
    const bool isIn = user.waitFor(
        [] {
            for (const auto type :
                 {PanelType::PanelProfileFirstUpdate207, PanelType::PanelProfileReferralCode208})
                if (PanelBase* question = shownPanel(type)) question->BackButtonClick();
            return shownPanel(PanelType::PanelMainMenu20) != nullptr;
        },
        60);
    return isIn ? QString::number(VelkManager::Instance()->userData->user->Id) : QString();
}

//! The messages of the open conversation by their numbers, newest first.
static QString messages() {
    QStringList ids;
    if (auto* page = host::Scenes::instance()->find<ChatPageController>(true))
        for (const auto& message : page->messages())
            ids << QString::number(message.Id);
    return ids.join(u',');
}

static bool perform(InputDriver& user, const QString& verb, const QString& what) {
    constexpr double patience = 30;
    // By the name of a part, or by what can be read on it
    const auto find = [&] {
        QQuickItem* part = user.find(what);
        return part ? part : user.findText(what);
    };
    if (verb == "see") return user.waitFor([&] { return find() != nullptr; }, patience);
    if (verb == "miss") return user.waitFor([&] { return !find(); }, patience);
    if (verb == "shot") return user.screenshot(what);
    if (verb == "type") {
        user.type(what);
        return true;
    }
    if (verb != "tap" || !user.waitFor([&] { return find() != nullptr; }, patience)) return false;
    user.wait(0.6); // it may still be on its way in
    QQuickItem* part = find();
    if (part) user.click(part);
    return part != nullptr;
}

int main(int argc, char** argv) {
    const QTemporaryDir data;
    qputenv("VELK_DATA_DIR", data.path().toLocal8Bit());
    qputenv("XDG_CONFIG_HOME", data.filePath("config").toLocal8Bit());
    Application::prepareProcess();
    QGuiApplication gui(argc, argv);
    // Which device it is, when that matters
    if (argc > 1)
        host::Preferences::instance().setText(DeviceIdentity::PrefsKey, QString::fromLocal8Bit(argv[1]));
    // Nor are the guided tutorials for those who come to talk
    const auto tutorials = QDir(":/assets/tutorials").entryInfoList({"*.csv"});
    for (const QFileInfo& tutorial : tutorials)
        host::Preferences::instance().setInt("Tutorial_" + tutorial.baseName() + "_Completed", 1);
    Application app{host::FrameLoop::Mode::Patient};
    if (!app.start()) return 1;
    InputDriver user(app.window());
    QTextStream out(stdout);
    out << enter(user) << Qt::endl;

    QByteArray waiting;
    for (;;) {
        // The app goes on while nobody asks
        pollfd input{.fd = STDIN_FILENO, .events = POLLIN, .revents = 0};
        while (poll(&input, 1, 0) == 0)
            user.wait(0.02);
        char bytes[4096];
        const ssize_t size = read(STDIN_FILENO, bytes, sizeof bytes);
        if (size <= 0) return 0;
        waiting.append(bytes, size);
        for (qsizetype end; (end = waiting.indexOf('\n')) >= 0; waiting.remove(0, end + 1)) {
            const QString line = QString::fromUtf8(waiting.left(end));
            if (line == u"messages") {
                out << messages() << Qt::endl;
                continue;
            }
            out << (perform(user, line.section(u' ', 0, 0), line.section(u' ', 1)) ? "yes" : "") << Qt::endl;
        }
    }
}
