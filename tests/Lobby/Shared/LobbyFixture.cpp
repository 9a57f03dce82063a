#include "Lobby/Shared/LobbyFixture.h"

#include "Host/Files/AppFolders.h"
#include "Host/Preferences/Preferences.h"
#include "Network/Api/WebApiClient/DeviceIdentity.h"

#include <QCoreApplication>
#include <QDir>
#include <QUuid>

static void forgetEverything() {
    QDir(host::persistentFolder()).removeRecursively();
    host::Preferences::instance().removeAll();
}

LobbyTest::LobbyTest() {
    QCoreApplication::setApplicationVersion(VELK_VERSION);
    forgetEverything();
    startPlatformAgain();
    m_port = m_platform->port();
    qputenv("VELK_SERVER", m_platform->address().toUtf8());
}

LobbyTest::~LobbyTest() { stop(); }

void LobbyTest::startPlatformAgain() {
    m_platform.reset();
    m_platform.emplace(platform::Settings{
        .port = m_port, .dataFolder = m_platformData.path(), .console = [](const QString&) {}});
}

void LobbyTest::start() {
    stop();
    const auto tutorials = QDir(":/assets/tutorials").entryInfoList({"*.csv"});
    for (const QFileInfo& tutorial : tutorials)
        if (!showsTutorials)
            host::Preferences::instance().setInt("Tutorial_" + tutorial.baseName() + "_Completed", 1);
    m_app.emplace(mode);
    ASSERT_TRUE(m_app->start());
    m_user.emplace(m_app->window());
    if (asksNewcomers) return;
    for (const auto type : {PanelType::PanelProfileFirstUpdate207, PanelType::PanelProfileReferralCode208}) {
        auto* question = panel<PanelBase>(type);
        QObject::connect(question->object(), &host::SceneObject::activeInSceneChanged, question, [question] {
            if (question->object()->isActive())
                QMetaObject::invokeMethod(question, &PanelBase::BackButtonClick, Qt::QueuedConnection);
        });
    }
}

void LobbyTest::stop() {
    m_user.reset();
    m_app.reset();
}

void LobbyTest::changeDevice() {
    stop();
    forgetEverything();
    host::Preferences::instance().setText(DeviceIdentity::PrefsKey, QUuid::createUuid().toString());
}

void LobbyTest::takeTableAway(int gameId) {
    for (const auto& game : root().userData->ServerGames)
        if (game->Id == gameId) game->Name = QStringLiteral("Invented");
}

bool LobbyTest::isShown(PanelType type) {
    const PanelBase* panel = UiManager::Instance()->PanelDictionary.value(type);
    return panel && panel->isShown();
}

bool LobbyTest::waitFor(PanelType type, double seconds) {
    return user().waitFor([&] { return isShown(type); }, seconds);
}

bool LobbyTest::sees(const QString& text, double seconds) {
    return user().waitFor([&] { return user().findText(text) != nullptr; }, seconds);
}

bool LobbyTest::tap(const QString& text, double seconds) {
    if (!sees(text, seconds)) return false;
    user().wait(0.4); // it may still be on its way in
    QQuickItem* item = user().findText(text);
    if (item) user().click(item);
    return item != nullptr;
}

void LobbyTest::shot(const QString& name) {
    const QString folder = qEnvironmentVariable("VELK_SCREENSHOTS");
    if (folder.isEmpty()) return;
    QDir().mkpath(folder);
    EXPECT_TRUE(user().screenshot(folder + u'/' + name + ".png"));
}
