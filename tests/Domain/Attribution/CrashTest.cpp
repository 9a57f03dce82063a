#include "Domain/Attribution/FileAttributionEventStore.h"
#include "Domain/Attribution/HubFixture.h"

#include <QFile>
#include <QJsonDocument>
#include <QProcess>
#include <QRandomGenerator>
#include <QSet>
#include <QTemporaryDir>

#include <fcntl.h>
#include <unistd.h>

// A second process tracks events until it is killed. What it noted by then is in files that only grow.

namespace {

constexpr int EventCount = 1000, Kills = 100;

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
    QCoro::Task<ProviderDispatchResult> TrackEventAsync(TrackingEvent event, host::CancellationToken) override {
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
    const auto store = std::make_shared<FileAttributionEventStore>(folder + "/outbox.json", AttributionOutboxLimits());
    const auto hub = std::make_shared<VelkAttributionManager>(config, providers, store, nullptr, logger);
    time.await(hub->InitializeAsync(VelkAttributionConsentGate::AllGranted()));
    note(folder + "/started", QString::number(QCoreApplication::applicationPid()));
    for (int i = 0; i < (isLast ? 10 : EventCount / Kills); ++i) {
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
    while (!isLast || !isDone())
        time.pass(std::chrono::seconds(1));
    time.await(hub->ShutdownAsync());
}

TEST(AttributionCrash, EverySavedEventArrivesThoughTheProcessIsKilledAHundredTimes) {
    const QTemporaryDir folder;
    const auto run = [&](QProcess& process, bool isLast) {
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("VELK_TEST_FOLDER", folder.path());
        if (isLast) environment.insert("VELK_TEST_LAST", "1");
        process.setProcessEnvironment(environment);
        process.setStandardOutputFile(QProcess::nullDevice());
        process.setStandardErrorFile(QProcess::nullDevice());
        process.start(QCoreApplication::applicationFilePath(),
                      {"--gtest_filter=AttributionCrash.DISABLED_Victim", "--gtest_also_run_disabled_tests"});
    };
    for (int i = 0; i < Kills; ++i) {
        QProcess process;
        run(process, false);
        while (notes(folder.filePath("started")).size() <= i && process.state() != QProcess::NotRunning)
            process.waitForFinished(1);
        process.waitForFinished(QRandomGenerator::global()->bounded(1, 150));
        ASSERT_EQ(process.state(), QProcess::Running) << "it ended by itself";
        process.kill();
        process.waitForFinished();
        QFile outbox(folder.filePath("outbox.json"));
        if (!outbox.open(QFile::ReadOnly)) continue; // killed before the first event
        ASSERT_TRUE(QJsonDocument::fromJson(outbox.readAll()).isObject());
    }
    QProcess last;
    run(last, true);
    ASSERT_TRUE(last.waitForFinished(120'000));
    ASSERT_EQ(last.exitCode(), 0);

    const QSet<QString> saved = notes(folder.filePath("saved")), delivered = notes(folder.filePath("delivered"));
    EXPECT_GT(saved.size(), EventCount / 2) << "they were killed too early to show anything";
    EXPECT_TRUE((saved - delivered).isEmpty()) << (saved - delivered).size() << " never arrived";
    EXPECT_TRUE(notes(folder.filePath("refused")).isEmpty());
}
