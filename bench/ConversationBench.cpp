#include "App/Application.h"
#include "Core/App/VelkManager.h"
#include "Domain/Stickers/StickerGridSlot.h"
#include "Host/Scene/Scenes.h"
#include "Host/Tasks/Detach.h"
#include "Lobby/Chat/ChatPageController.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/SocialFeaturesApi.h"
#include "Tutorials.h"
#include "UI/Panels/UiManager.h"
#include "platform/Platform.h"
#include "platform/World.h"

#include <benchmark/benchmark.h>

#include <QGuiApplication>
#include <QQuickItem>
#include <QTemporaryDir>
#include <QThread>

#include <algorithm>
#include <cstdio>
#include <ctime>

//! Processor time of this thread, which other programs on the machine don't stretch.
static double workSoFar() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

static void runFrame(Application& app) {
    app.loop().step(1 / 60.);
    // Drawn here and now, not when the window system gets to it
    QEvent draw(QEvent::UpdateRequest);
    QCoreApplication::sendEvent(&app.window(), &draw);
}

//! Runs until the condition holds, and leaves the server the time to answer.
template <class Condition>
static bool waitFor(Application& app, Condition condition) {
    for (int frame = 0; frame < 3000; ++frame) {
        if (condition()) return true;
        runFrame(app);
        QThread::msleep(5);
    }
    return false;
}

//! 150 different messages of two people, every fourth a sticker.
static void fill(platform::World& world, int own, int other, qint64 chat) {
    static const char* const texts[] = {"سلام",
                                        "امشب ساعت نه یک تخته نرد بزنیم؟ بازنده باید یک گنجینه باز کند.",
                                        "هفت به شش! هنوز باورم نمی‌شود."};
    for (int i = 0; i < 150; ++i) {
        const int speaker = i / 4 % 2 ? own : other;
        if (i % 4 == 3)
            world.conversations.saySticker(speaker, chat, 101 + i / 4 % 4);
        else
            world.conversations.say(
                speaker, chat, QString::fromUtf8(texts[i % 3]) + QString(i % 10, u'!') + QString::number(i));
    }
}

//! Stickers that can be seen in the list, and those of them whose picture is there.
struct SeenStickers {
    int all = 0, drawn = 0;

    void count(const QQuickItem& list, const QQuickItem& below) {
        for (const QQuickItem* item : below.childItems()) {
            if (!item->isVisible()) continue;
            count(list, *item);
            const auto* sticker = qobject_cast<const StickerGridSlot*>(item);
            if (!sticker ||
                !sticker->mapRectToItem(&list, sticker->boundingRect()).intersects(list.boundingRect()))
                continue;
            ++all;
            drawn += !sticker->source().isEmpty();
        }
    }
};

//! The main thread's work for each frame while a finger flings the messages from end to end and back, drawing
//! included. Empty when the conversation was not what it should be.
static std::vector<double> frameTimes() {
    static const QTemporaryDir data;
    qputenv("VELK_DATA_DIR", data.path().toLocal8Bit());
    Application::prepareProcess();
    static int argc = 1;
    static char name[] = "bench", *argv[] = {name, nullptr};
    QGuiApplication gui(argc, argv);
    platform::Platform server(platform::Settings{.console = [](const QString&) {}});
    qputenv("VELK_SERVER", server.address().toUtf8());
    skipTutorials();
    Application app(host::FrameLoop::Mode::ByHand);
    if (!app.start()) return {};
    QCoreApplication::processEvents(); // the window comes up
    VelkLog::SetEnableLogs(false);
    const auto failed = [](const char* why) {
        std::fprintf(stderr, "%s\n", why);
        return std::vector<double>();
    };
    const auto shown = [](PanelType type) -> PanelBase* {
        PanelBase* panel = UiManager::Instance()->PanelDictionary.value(type);
        return panel && panel->isShown() ? panel : nullptr;
    };
    if (!waitFor(app, [&] {
            for (const auto type :
                 {PanelType::PanelProfileFirstUpdate207, PanelType::PanelProfileReferralCode208})
                if (PanelBase* question = shown(type)) question->BackButtonClick();
            return shown(PanelType::PanelMainMenu20) != nullptr;
        }))
        return failed("the menu does not come");

    // Heard on a thread of its own, except in a loop that is stepped by hand
    VelkManager::Instance()->userData->user->SoundEffect = VelkManager::Instance()->userData->user->Music =
        false;

    const int own = VelkManager::Instance()->userData->user->Id, other = platform::Accounts::FirstPlayer;
    qint64 chat = 0;
    SocialFeaturesApi api(VelkManager::Instance());
    host::detach([&]() -> QCoro::Task<> {
        const std::optional<qint64> none;
        const auto opened = co_await api.CreateInstantConversation(none, none, other);
        chat = opened ? opened->Id : -1;
    });
    if (!waitFor(app, [&] { return chat != 0; }) || chat < 0) return failed("no conversation opens");
    server.run([&](platform::World& world) { fill(world, own, other, chat); });
    auto& page = *host::Scenes::instance()->find<ChatPageController>(true);
    page.OpenConversation(chat, QStringLiteral("نگار"), QStringLiteral("staticimage/avatars/avatar-02.png"),
                          other);
    if (!waitFor(app, [&] { return page.messages().size() == 150; })) return failed("no messages come");
    auto* list = app.window().findChild<QQuickItem*>(QStringLiteral("messages"));
    if (!list) return failed("no list is shown");

    std::vector<double> times;
    SeenStickers stickers;
    for (int flight = 0; flight < 6; ++flight) {
        const bool up = flight % 2 == 0;
        const double from = list->property("contentY").toDouble();
        for (int frame = 0; frame < 3000 && !list->property(up ? "atYBeginning" : "atYEnd").toBool();
             ++frame) {
            if (!list->property("flicking").toBool() ||
                std::abs(list->property("verticalVelocity").toDouble()) < 2000)
                QMetaObject::invokeMethod(list, "flick", Q_ARG(qreal, 0), Q_ARG(qreal, up ? 8000 : -8000));
            const double place = list->property("contentY").toDouble();
            const double before = workSoFar();
            runFrame(app);
            const double work = workSoFar() - before;
            if (place == list->property("contentY").toDouble()) continue; // nothing to draw is no frame
            times.push_back(work);
            stickers.count(*list, *list);
        }
        if (std::abs(list->property("contentY").toDouble() - from) < 10 * list->height())
            return failed("the list does not fly");
        waitFor(app, [&] { return !list->property("moving").toBool(); });
    }
    if (stickers.all == 0 || stickers.drawn < stickers.all * 9 / 10) return failed("stickers are missing");
    std::ranges::sort(times);
    return times;
}

static void MessagesFly(benchmark::State& state, double share) {
    static const std::vector<double> times = frameTimes();
    if (times.empty()) return state.SkipWithError("there is no conversation");
    for ([[maybe_unused]] auto _ : state)
        state.SetIterationTime(times[size_t(share * double(times.size() - 1))]);
}
BENCHMARK_CAPTURE(MessagesFly, median, 0.5)->UseManualTime()->Iterations(1);
BENCHMARK_CAPTURE(MessagesFly, slowest_percent, 0.99)->UseManualTime()->Iterations(1);
