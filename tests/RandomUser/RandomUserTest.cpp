#include "App/Application.h"
#include "Core/App/VelkManager.h"
#include "Core/Device/AppDevice.h"
#include "Core/Records/Serializer.h"
#include "DevTools/Menu/DeveloperMenu.h"
#include "Host/Device/RecordingDevice.h"
#include "Host/Files/AppFolders.h"
#include "Host/Log/Log.h"
#include "Host/Preferences/Preferences.h"
#include "InputDriver.h"
#include "Network/Api/WebApiClient/DeviceIdentity.h"
#include "RandomUser/Screen.h"
#include "UI/Panels/UiManager.h"
#include "platform/Platform.h"
#include "platform/World.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QElapsedTimer>
#include <QMutex>
#include <QRegularExpression>
#include <QScopedValueRollback>
#include <QTemporaryDir>
#include <QUuid>

#include <cstdio>

using namespace Qt::StringLiterals;

namespace {

std::optional<qint64> setting(const char* name) {
    bool isSet = false;
    const qint64 value = qEnvironmentVariable(name).toLongLong(&isSet);
    return isSet ? std::optional(value) : std::nullopt;
}

//! Drawing takes far longer than a frame's logic: the window is drawn only when the user looks.
class DrawnOnDemand : public QObject {
public:
    explicit DrawnOnDemand(QQuickWindow& window) : m_window(window) { window.installEventFilter(this); }
    void draw() {
        const QScopedValueRollback asked(m_isAsked, true);
        QEvent request(QEvent::UpdateRequest);
        QCoreApplication::sendEvent(&m_window, &request);
    }

private:
    bool eventFilter(QObject*, QEvent* event) override {
        return event->type() == QEvent::UpdateRequest && !m_isAsked;
    }

    QQuickWindow& m_window;
    bool m_isAsked = false;
};

//! Somebody who taps on whatever can be tapped, on a bad line.
//!
//! VELK_RANDOM_SEED chooses their luck; threads and sockets have their own, so that a run is like another
//! with that seed but seldom the same. They stop after VELK_RANDOM_STEPS steps or VELK_RANDOM_SECONDS
//! seconds, whichever comes first; after a minute when neither is set. Each step is printed before it is
//! taken: after a crash the last ones end the output.
class RandomUser : public testing::Test {
protected:
    enum Place { Start, Lobby, Table, DeveloperScreen, PlaceCount };

    RandomUser();
    ~RandomUser() override { stopApp(); }

    void startPlatform();
    void startApp();
    void stopApp();
    void step();
    void check();

    const quint32 seed =
        quint32(setting("VELK_RANDOM_SEED").value_or(QRandomGenerator::global()->bounded(1'000'000'000)));
    qint64 steps = 0;
    std::array<qint64, PlaceCount> stepsAt = {};
    QRandomGenerator random{seed};
    Screen screen{random};

private:
    void act();
    void tap(const Target& target);
    void write();
    void goToATable();
    void disturb();
    void breakAnswers();
    void mendLine();
    void findAWayOut();
    void pass(double seconds);
    void tell(const QString& step);
    void fail(const QString& why);

    bool chance(double share) { return random.generateDouble() < share; }
    template <class T>
    T oneOf(std::initializer_list<T> all) {
        return all.begin()[random.bounded(int(all.size()))];
    }
    QPointF anywhere() {
        return QPoint(random.bounded(m_app->window().width()), random.bounded(m_app->window().height()));
    }
    Place place() const;
    static bool isShown(PanelType type) {
        const PanelBase* panel = UiManager::Instance()->PanelDictionary.value(type);
        return panel && panel->isShown();
    }

    QTemporaryDir m_platformData;
    std::optional<platform::Platform> m_platform;
    host::RecordingDevice m_device;
    std::optional<Application> m_app;
    std::optional<DrawnOnDemand> m_drawing;
    std::optional<InputDriver> m_user;
    bool m_wasOnMenu = false; //!< since the app's start
    qint64 m_lineMendedAt = 0, m_lastAtTable = 0;
    int m_stepsWithoutTarget = 0;
    QStringList m_lastSteps;
    QMutex m_mutex; // any thread logs
    QStringList m_qmlErrors;
    host::LogSubscription m_listening;
};

RandomUser::RandomUser() {
    QCoreApplication::setApplicationVersion(VELK_VERSION);
    m_listening = host::onLog([this](const host::LogEntry& entry) {
        static const QRegularExpression place(u"^(qrc:/\\S+\\.(qml|js)|<Unknown File>|QQml\\w+):"_s);
        if (!entry.text.contains(place)) return;
        const QMutexLocker lock(&m_mutex);
        m_qmlErrors << entry.text;
    });
}

void RandomUser::startPlatform() {
    platform::Settings settings{.port = m_platform ? m_platform->port() : quint16(0),
                                .dataFolder = m_platformData.path(),
                                .console = [](const QString&) {}};
    settings.hasResidents = settings.hasBanners = true;
    m_platform.emplace(settings);
    if (!m_platform->port()) { // another program was quicker
        settings.port = 0;
        m_platform.emplace(settings);
        stopApp();
    }
    qputenv("VELK_SERVER", m_platform->address().toUtf8());
    if (!m_app) startApp();
}

void RandomUser::startApp() {
    stopApp();
    m_device = {};
    appDevice() = m_device.device();
    m_app.emplace(host::FrameLoop::Mode::ByHand);
    m_app->window().resize(oneOf<QSize>({{270, 480}, {275, 610}, {384, 512}}));
    ASSERT_TRUE(m_app->start());
    m_drawing.emplace(m_app->window());
    m_user.emplace(m_app->window());
    m_wasOnMenu = false;
}

void collect(QQuickItem* item, QList<QPointer<QQuickItem>>& all) {
    all << item;
    for (QQuickItem* child : item->childItems())
        collect(child, all);
}

void RandomUser::stopApp() {
    QList<QPointer<QQuickItem>> items;
    if (m_app) collect(m_app->window().contentItem(), items);
    m_user.reset();
    m_drawing.reset();
    m_app.reset();
    // Its animations would run on in the next app, without an engine
    for (const QQuickItem* item : std::as_const(items))
        if (item && !item->parent())
            ADD_FAILURE() << "Outlives the app: " << item->metaObject()->className() << ' '
                          << qPrintable(item->objectName());
}

RandomUser::Place RandomUser::place() const {
    const auto* menu = host::Scenes::instance()->find<DeveloperMenu>(true);
    if (menu && menu->isOpen()) return DeveloperScreen;
    if (host::Scenes::instance()->count() > 1) return Table;
    return m_wasOnMenu ? Lobby : Start;
}

void RandomUser::tell(const QString& step) {
    const QString line = u"[seed %1, step %2] %3"_s.arg(seed).arg(steps).arg(step);
    std::printf("%s\n", qPrintable(line));
    std::fflush(stdout);
    m_lastSteps << line;
    if (m_lastSteps.size() > 40) m_lastSteps.removeFirst();
}

void RandomUser::fail(const QString& why) {
    ADD_FAILURE() << qPrintable(why) << "\nVELK_RANDOM_SEED=" << seed << ", the last steps:\n"
                  << qPrintable(m_lastSteps.join(u'\n'));
    const QString folder = qEnvironmentVariable("VELK_SCREENSHOTS");
    if (!folder.isEmpty() && QDir().mkpath(folder))
        m_user->screenshot(u"%1/random-user-%2.png"_s.arg(folder).arg(seed));
}

//! For the app and the platform alike.
void RandomUser::pass(double seconds) {
    constexpr double frame = 0.05;
    for (double passed = 0; passed < seconds; passed += frame) {
        m_platform->run([](platform::World& world) {
            world.server.clock.advance(TimeSpan::fromSeconds(frame));
            world.hall.advance();
            world.socket.tick(frame);
        });
        QCoreApplication::processEvents();
        m_app->loop().step(frame);
    }
    m_drawing->draw();
}

void RandomUser::step() {
    ++steps;
    if (steps == m_lineMendedAt) mendLine();
    // The first start is spared, for a short run to get anywhere
    if (stepsAt[Lobby] > 0 && chance(0.04))
        disturb();
    else
        act();
    if (m_device.state->quits > 0) {
        tell(u"the app has quit: start it again"_s);
        startApp();
    }
    m_wasOnMenu = m_wasOnMenu || isShown(PanelType::PanelMainMenu20);
    ++stepsAt[place()];
    if (place() == Table) m_lastAtTable = steps;
}

void RandomUser::act() {
    const Place here = place();
    const bool isOnMenu = here == Lobby && isShown(PanelType::PanelMainMenu20);
    if (isOnMenu && steps - m_lastAtTable > 150 && chance(0.3)) return goToATable();

    // Not before the start is through: from there, developers can open the menu for nobody
    if (m_wasOnMenu && chance(here == DeveloperScreen ? 0.02 : here == Table ? 0.002 : 0.008)) {
        tell(u"F2"_s);
        m_user->key(Qt::Key_F2);
    } else if (chance(here == Table ? 0.02 : 0.08)) {
        tell(u"back"_s);
        m_user->key(Qt::Key_Escape);
    } else if (chance(0.07)) {
        const QPointF from = anywhere(), to = anywhere();
        tell(u"drag from %1, %2 to %3, %4"_s.arg(from.x()).arg(from.y()).arg(to.x()).arg(to.y()));
        m_user->drag(from, to);
    } else if (chance(0.01)) {
        write(); // to whatever has the keys
    } else if (const auto target = screen.choose(m_app->window())) {
        m_stepsWithoutTarget = 0;
        tap(*target);
    } else if (++m_stepsWithoutTarget < 20) {
        tell(u"nothing to tap"_s);
        pass(0.5);
    } else {
        m_stepsWithoutTarget = 0;
        findAWayOut();
    }
    pass(chance(here == Table ? 0.1 : 0.02) ? 4 : oneOf({0.0, 0.1, 0.3, 0.3, 0.6}));
}

void RandomUser::tap(const Target& target) {
    if (chance(0.05)) {
        tell(u"hold "_s + target.name);
        m_user->press(target.point);
        pass(oneOf({0.3, 1.0, 3.0}));
        m_user->release(target.point);
    } else if (chance(0.05)) {
        tell(u"drag "_s + target.name);
        m_user->drag(target.point, anywhere());
    } else {
        const int taps = chance(0.1) ? 2 : 1;
        tell((taps == 2 ? u"tap twice "_s : u"tap "_s) + target.name);
        for (int i = 0; i < taps; ++i)
            m_user->click(target.point);
    }
    if (target.item && target.item->hasActiveFocus()) write();
}

void RandomUser::write() {
    const QString text = oneOf<QString>({u"سلام"_s, u"arash_k"_s, u"09121234567"_s, u"arash@example.org"_s,
                                         u"1234"_s, u"۱۲۳۴"_s, u"-1"_s, u"99999999999"_s, u" "_s,
                                         u"<b>%1</b> ../🎲"_s, QString(1200, u'ب')});
    tell(u"type \"%1\""_s.arg(text.left(20)));
    m_user->type(text);
    if (chance(0.3)) m_user->key(oneOf({Qt::Key_Return, Qt::Key_Backspace}));
}

//! Left to chance, few ways would end at one.
void RandomUser::goToATable() {
    for (const QString& name : {u"game%1"_s.arg(random.bounded(10)), oneOf({u"online"_s, u"offline"_s})}) {
        tell(u"tap where %1 is"_s.arg(name));
        if (!m_user->click(name)) return;
        pass(0.6);
    }
    pass(8); // until bots take the empty seats
}

void RandomUser::disturb() {
    const int kind = random.bounded(100);
    if (kind < 55) {
        breakAnswers();
    } else if (kind < 70) {
        const platform::SocketFaults faults = oneOf<platform::SocketFaults>({{.refuse = true},
                                                                             {.silent = true},
                                                                             {.drop = true},
                                                                             {.delayMs = 60},
                                                                             {.duplicate = true},
                                                                             {.reorder = true}});
        tell(u"socket: "_s + Serializer::Serialize(faults));
        m_platform->setSocketFaults(faults);
    } else if (kind < 88) {
        const bool isLong = chance(0.3);
        tell(isLong ? u"cut the line"_s : u"cut the socket"_s);
        if (isLong) {
            m_platform->faults().add({.drop = true});
            m_platform->setSocketFaults({.refuse = true});
        }
        m_platform->run([](platform::World& world) { world.socket.disconnect(0, {}); });
    } else if (kind < 93) {
        tell(u"to the background and back"_s);
        m_device.state->setPaused(true);
        pass(oneOf({0.1, 5.0}));
        m_device.state->setPaused(false);
    } else if (kind < 96) {
        tell(u"restart the app"_s);
        startApp();
    } else if (kind < 99) {
        tell(u"restart the platform"_s);
        startPlatform();
    } else {
        tell(u"go on with a new device"_s);
        stopApp();
        QDir(host::persistentFolder()).removeRecursively();
        host::Preferences::instance().removeAll();
        host::Preferences::instance().setText(DeviceIdentity::PrefsKey, QUuid::createUuid().toString());
        startApp();
    }
    if (m_lineMendedAt <= steps) m_lineMendedAt = steps + random.bounded(2, 20);
}

void RandomUser::breakAnswers() {
    platform::Fault fault{.times = oneOf({1, 3, -1}), .takesEffect = chance(0.5)};
    // In the machine's time, which passes far more slowly than the app's
    if (chance(0.5)) fault.delayMs = oneOf({20, 60, 200});
    if (const int kind = random.bounded(fault.delayMs ? 6 : 3); kind == 0)
        fault.drop = true;
    else if (kind == 1)
        fault.status = oneOf({400, 401, 403, 404, 429, 500, 503});
    else if (kind == 2)
        fault.body =
            oneOf({u"{}"_s, u"[]"_s, u"null"_s, u"[null]"_s, u"[{}]"_s, u""_s, u"{\"id\":"_s, u"<html>"_s});
    tell(u"answers: "_s + Serializer::Serialize(fault));
    m_platform->faults().add(fault);
}

void RandomUser::mendLine() {
    tell(u"the line is good again"_s);
    m_platform->faults().clear();
    m_platform->setSocketFaults({});
}

void RandomUser::findAWayOut() {
    mendLine();
    tell(u"wait for something to tap, and try back"_s);
    // On a busy machine the stepped minute may be over before another thread has had its turn
    QElapsedTimer waited;
    waited.start();
    for (int second = 0; second < 60 || !waited.hasExpired(20'000); ++second) {
        if (screen.takesTaps(m_app->window()) || m_device.state->quits > 0) return;
        if (second % 5 == 4) m_user->key(Qt::Key_Escape);
        QThread::msleep(second < 10 ? 10 : 100);
        pass(1);
    }
    fail(u"For a minute nothing could be tapped, and back led nowhere. On top: "_s +
         Screen::topmost(m_app->window()));
}

void RandomUser::check() {
    if (isShown(PanelType::PanelMainMenu20) && ownUserId() == 0) fail(u"The menu is shown to nobody."_s);
    QMutexLocker lock(&m_mutex);
    const QStringList errors = std::exchange(m_qmlErrors, {});
    lock.unlock();
    if (!errors.isEmpty()) fail(errors.join(u'\n'));
}

TEST_F(RandomUser, ComesToNoHarm) {
    const auto mostSteps = setting("VELK_RANDOM_STEPS");
    auto mostSeconds = setting("VELK_RANDOM_SECONDS");
    if (!mostSteps && !mostSeconds) mostSeconds = 60;
    std::printf("VELK_RANDOM_SEED=%u\n", seed);

    QElapsedTimer running;
    running.start();
    startPlatform();
    while (!HasFailure() && !(mostSteps && steps >= *mostSteps) &&
           !(mostSeconds && running.hasExpired(*mostSeconds * 1000))) {
        step();
        check();
    }
    std::printf("%lld steps on %lld controls: %lld at the start, %lld in the lobby, %lld at tables, %lld on "
                "developer screens\n",
                steps, qint64(screen.variety()), stepsAt[Start], stepsAt[Lobby], stepsAt[Table],
                stepsAt[DeveloperScreen]);
    // Counted in steps, which a slow machine makes fewer of
    EXPECT_TRUE(steps < 500 || stepsAt[Lobby] > 0) << "the user never got past the start";
}

} // namespace
