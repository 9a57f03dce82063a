#include "Domain/Attribution/FileAttributionEventStore.h"
#include "Domain/Attribution/HubFixture.h"

#include <QFile>
#include <QJsonDocument>
#include <QProcess>
#include <QRandomGenerator>
#include <QSet>
#include <QTemporaryDir>

#include <atomic>
#include <thread>
#include <vector>

#include <fcntl.h>
#include <unistd.h>

// A second process tracks events until it is killed. What it noted by then is in files that only grow.

namespace {

//! Several devices side by side, since most of the time goes into starting processes.
constexpr int Devices = 5, KillsEach = 20;

void note(const QString& file, const QString& line) {
    const QByteArray text = line.toUtf8() + '\n';
    const int out = ::open(QFile::encodeName(file).constData(), O_WRONLY | O_APPEND | O_CREAT, 0600);
    ASSERT_EQ(::write(out, text.constData(), text.size()), text.size());
    ::close(out);
}

QSet<QString> notes(const QString& file) {
    QFile opened(file);
    if (!opened.open(QFile::ReadOnly)) return {};
    const QStringList lines = QString::fromUtf8(opened.readAll()).split('\n', Qt::SkipEmptyParts);
    return {lines.begin(), lines.end()};
}

//! Accepts, fails, or never answers.
class MoodyProvider final : public IAttributionProvider, public ITrackingProvider {
public:
    MoodyProvider(const QString& ownName, const QString& ownFolder, const bool& refused, bool good)
        : name(ownName), folder(ownFolder), isRefused(refused), isGood(good) {}
    QString Name() const override { return name; }
    QCoro::Task<> InitializeAsync(host::CancellationToken) override { co_return; }
    QCoro::Task<ProviderDispatchResult> TrackEventAsync(TrackingEvent event,
                                                        host::CancellationToken) override {
        if (isRefused) note(folder + "/refused", name + ' ' + event.eventId);
        const int mood = isGood ? 99 : QRandomGenerator::global()->bounded(100);
        if (mood < 1) co_await host::Completion<>();
        if (mood < 30) co_return ProviderDispatchResult::Retryable("Moody");
        note(folder + "/delivered", name + ' ' + event.eventId);
        co_return ProviderDispatchResult::Accepted();
    }

private:
    const QString name, folder;
    const bool& isRefused;
    const bool isGood;
};

//! The hub itself says what it has stored, and for whom.
class SavedEvents final : public IAttributionLogger {
public:
    explicit SavedEvents(const QString& ownFolder) : folder(ownFolder) {}
    bool IsEnabled(AttributionLogLevel) const override { return true; }
    void Log(AttributionLogLevel, const QString& message) override {
        if (!message.startsWith("Queued ")) return;
        const QString id = message.section('[', 1).section(']', 0, 0);
        for (const QString& provider : message.section("-> ", 1).split(','))
            if (provider != "ads") note(folder + "/saved", provider + ' ' + id);
    }

private:
    const QString folder;
};

} // namespace

//! Run by the test below in a process of its own.
TEST(AttributionCrash, DISABLED_Victim) {
    const QString folder = qEnvironmentVariable("VELK_TEST_FOLDER");
    const bool isLast = qEnvironmentVariableIsSet("VELK_TEST_LAST");
    SteppedHours time;
    bool adsRefused = false;
    const bool never = false;
    const auto config = AttributionConfig::CreateRuntimeDefault();
    config->providers = {{.providerName = "one"},
                         {.providerName = "two", .requiredConsent = ConsentPurpose::Attribution},
                         {.providerName = "ads", .requiredConsent = ConsentPurpose::Advertising}};
    config->maximumRetryAttempts = 1000; // how often they are in a bad mood is chance
    config->retryBaseSeconds = config->retryMaximumSeconds = 1;
    const auto logger = std::make_shared<SavedEvents>(folder);
    const VelkAttributionManager::Providers providers{
        std::make_shared<MoodyProvider>("one", folder, never, isLast),
        std::make_shared<MoodyProvider>("two", folder, never, isLast),
        std::make_shared<MoodyProvider>("ads", folder, adsRefused, isLast)};
    const auto store =
        std::make_shared<FileAttributionEventStore>(folder + "/outbox.json", AttributionOutboxLimits());
    const auto hub = std::make_shared<VelkAttributionManager>(config, providers, store, nullptr, logger);
    time.await(hub->InitializeAsync(VelkAttributionConsentGate::AllGranted()));
    for (int i = 0; !isLast || i < 10; ++i) {
        host::detach(hub->TrackEvent("event"));
        if (i % 3 == 2) {
            ConsentSettings consent = VelkAttributionConsentGate::AllGranted();
            if (i % 2 == 0) consent.advertising = ConsentState::Denied;
            adsRefused = false;
            const host::Completion<> changed = host::share(hub->SetConsent(consent));
            // What was on its way at that moment has gone
            adsRefused = consent.advertising == ConsentState::Denied;
            time.waitFor([&] { return changed.isDone(); });
        }
    }
    const auto isDone = [&] { return time.await(store->CountPendingAsync()) == 0; };
    while (!isDone())
        time.pass(std::chrono::seconds(1));
    time.await(hub->ShutdownAsync());
}

static void start(QProcess& process, const QString& folder, bool isLast) {
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("VELK_TEST_FOLDER", folder);
    if (isLast) environment.insert("VELK_TEST_LAST", "1");
    process.setProcessEnvironment(environment);
    process.setStandardOutputFile(QProcess::nullDevice());
    process.setStandardErrorFile(QProcess::nullDevice());
    process.start(QCoreApplication::applicationFilePath(),
                  {"--gtest_filter=AttributionCrash.DISABLED_Victim", "--gtest_also_run_disabled_tests"});
}

//! Adds the number of deliveries that were saved.
static void killOften(std::atomic<int>& total) {
    const QTemporaryDir folder;
    const QString saved = folder.filePath("saved");
    for (int i = 0; i < KillsEach; ++i) {
        QProcess process;
        start(process, folder.path(), false);
        // Ten events on average, two deliveries each, and then any moment
        const int enough = int(notes(saved).size()) + QRandomGenerator::global()->bounded(1, 40);
        while (notes(saved).size() < enough && process.state() != QProcess::NotRunning)
            process.waitForFinished(2);
        process.waitForFinished(QRandomGenerator::global()->bounded(1, 20));
        ASSERT_EQ(process.state(), QProcess::Running) << "it ended by itself";
        process.kill();
        process.waitForFinished();
        QFile outbox(folder.filePath("outbox.json"));
        ASSERT_TRUE(outbox.open(QFile::ReadOnly));
        ASSERT_TRUE(QJsonDocument::fromJson(outbox.readAll()).isObject());
    }
    QProcess last;
    start(last, folder.path(), true);
    ASSERT_TRUE(last.waitForFinished(120'000));
    ASSERT_EQ(last.exitCode(), 0);

    const QSet<QString> lost = notes(saved) - notes(folder.filePath("delivered"));
    EXPECT_TRUE(lost.isEmpty()) << lost.size() << " never arrived";
    EXPECT_TRUE(notes(folder.filePath("refused")).isEmpty());
    total += int(notes(saved).size());
}

TEST(AttributionCrash, EverySavedEventArrivesThoughTheProcessIsKilledAHundredTimes) {
    std::atomic<int> total = 0;
    std::vector<std::thread> devices;
    for (int i = 0; i < Devices; ++i)
        devices.emplace_back([&] { killOften(total); });
    for (std::thread& device : devices)
        device.join();
    EXPECT_GT(total, 1500) << "of about 1,000 events, for two services each";
}
