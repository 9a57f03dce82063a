#include "Host/Files/AppFolders.h"
#include "Host/Files/FileReplace.h"
#include "Host/Files/SettingsAssets.h"
#include "Host/Preferences/Preferences.h"
#include "Host/Random/SystemRandom.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QDir>
#include <QRegularExpression>
#include <QTemporaryDir>

#include <array>
#include <csignal>
#include <stdexcept>
#include <thread>

#include <sys/resource.h>

using namespace host;
using namespace std::chrono_literals;
using testing::UnorderedElementsAre;

namespace {

QByteArray contentOf(const QString& path) {
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray("(none)");
}

void put(const QString& path, const QByteArray& content) {
    QDir().mkpath(QFileInfo(path).path());
    QFile file(path);
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(content);
}

struct Folder {
    QTemporaryDir dir;
    QString operator/(const QString& name) const { return dir.filePath(name); }
    QStringList files() const { return QDir(dir.path()).entryList(QDir::Files | QDir::Hidden); }
};

TEST(AtomicWrite, ReplacesWholeFilesAndKeepsTheOldOneOnRequest) {
    const Folder folder;
    const QString path = folder / "User.velk";
    EXPECT_TRUE(writeFileAtomically(path, "first", OldFile::KeptAsBackup));
    EXPECT_THAT(folder.files(), UnorderedElementsAre("User.velk"));

    QString inProgress;
    EXPECT_TRUE(writeFileAtomically(path, [&](QFileDevice& file) {
        inProgress = file.fileName();
        EXPECT_EQ(contentOf(path), "first");
        return file.write("2") == 1;
    }));
    EXPECT_TRUE(QRegularExpression("/User\\.velk\\.[0-9a-f]{32}\\.tmp$").match(inProgress).hasMatch())
        << inProgress.toStdString();
    EXPECT_EQ(contentOf(path), "2");
    EXPECT_THAT(folder.files(), UnorderedElementsAre("User.velk"));

    for (const char* content : {"third", "fourth"})
        EXPECT_TRUE(writeFileAtomically(path, content, OldFile::KeptAsBackup));
    EXPECT_EQ(contentOf(path), "fourth");
    EXPECT_EQ(contentOf(path + ".bak"), "third");
    EXPECT_TRUE(writeFileAtomically(folder / "missing/one", "made"));
    EXPECT_EQ(contentOf(folder / "missing/one"), "made");
    EXPECT_THAT(folder.files(), UnorderedElementsAre("User.velk", "User.velk.bak"));
}

TEST(AtomicWrite, AFailureLeavesTheOldFileWholeAndNothingBeside) {
    const Folder folder;
    const QString path = folder / "a";
    put(path, "old");
    const auto refused = writeFileAtomically(path, [](QFileDevice& file) {
        file.write("half");
        return false;
    });
    EXPECT_FALSE(refused);
    EXPECT_FALSE(refused.error.isEmpty());
    EXPECT_THROW(
        writeFileAtomically(path, [](QFileDevice&) -> bool { throw std::runtime_error("while writing"); }),
        std::runtime_error);
    EXPECT_FALSE(writeFileAtomically(folder / "a/b", "x")); // a file is in the folder's place
    QDir(folder.dir.path()).mkdir("b");
    EXPECT_FALSE(writeFileAtomically(folder / "b", "x")); // a folder is in the place
    EXPECT_EQ(contentOf(path), "old");
    EXPECT_THAT(folder.files(), UnorderedElementsAre("a"));
}

TEST(AtomicWrite, AFullDiskKeepsNothingOfTheNewFile) {
    const Folder folder;
    const QString path = folder / "a";
    put(path, "old");
    // No file may grow beyond this, which the program sees as it sees a full disk: only the last flush fails
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit full{100, before.rlim_max};
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &full);
    const FileOutcome outcome = writeFileAtomically(path, QByteArray(5000, 'x'));
    setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, handler);
    EXPECT_FALSE(outcome);
    EXPECT_EQ(contentOf(path), "old");
    EXPECT_THAT(folder.files(), UnorderedElementsAre("a"));
}

TEST(FileTimes, CreationFallsBackAndAbsentFilesHaveNone) {
    const Folder folder;
    const QString path = folder / "a";
    const QDateTime before = QDateTime::currentDateTimeUtc().addSecs(-2);
    put(path, "x");
    const QDateTime old = QDateTime::fromString("2020-02-03T04:05:06Z", Qt::ISODate);
    QFile file(path);
    ASSERT_TRUE(file.open(QIODevice::ReadWrite));
    ASSERT_TRUE(file.setFileTime(old, QFileDevice::FileModificationTime));
    file.close();
    EXPECT_EQ(fileModified(path), old);
    EXPECT_TRUE(fileCreated(path) == old || fileCreated(path) >= before);
    EXPECT_FALSE(fileCreated(folder / "none").isValid());
}

TEST(AppFolders, PreferencesOutliveThePersistentFolder) {
    const QString path = persistentFolder();
    EXPECT_TRUE(path.startsWith(qEnvironmentVariable("VELK_DATA_DIR")));
    EXPECT_FALSE(path.endsWith('/'));
    put(path + "/Client.velk", "x");
    Preferences::instance().setText("guid", "abc");
    ASSERT_TRUE(Preferences::instance().save());
    EXPECT_TRUE(QDir(path).removeRecursively());
    EXPECT_EQ(Preferences(dataRoot() + "/preferences.json").getText("guid"), "abc");
    EXPECT_TRUE(QDir(persistentFolder()).exists()); // there again for the next file
}

TEST(AppFolders, PackagedFilesAreFoundByNameAndNothingOutsideIs) {
    const Folder folder;
    put(folder / "packaged/ShopIcons/12.png", "p");
    put(folder / "packaged/plynet.weights", "w");
    put(folder / "secret.txt", "s");
    const QString before = packagedFolder();
    setPackagedFolder(folder / "packaged");
    EXPECT_EQ(packagedFile("plynet.weights"), folder / "packaged/plynet.weights");
    EXPECT_EQ(packagedUrl("ShopIcons/12"), QUrl::fromLocalFile(folder / "packaged/ShopIcons/12.png"));
    for (const char* name : {"", "ShopIcons", "ShopIcons/1", "ShopIcons/*", "../secret.txt", "..\\secret.txt",
                             "ShopIcons/../../secret", "../packaged/../secret.txt"})
        EXPECT_TRUE(packagedFile(name).isEmpty()) << name;
    setPackagedFolder(before);
}

TEST(SettingsAssets, AreLoadedOnceAndChangedInMemory) {
    struct Settings {
        int days = 7;
    };
    int loads = 0;
    SettingsAssets::add<Settings>("LogSettings", [&] {
        ++loads;
        return std::make_shared<Settings>();
    });
    SettingsAssets::find<Settings>("LogSettings")->days = 3;
    EXPECT_EQ(SettingsAssets::find<Settings>("LogSettings")->days, 3);
    EXPECT_EQ(loads, 1);
    EXPECT_EQ(SettingsAssets::find<int>("LogSettings"), nullptr);
    SettingsAssets::remove("LogSettings");
    EXPECT_EQ(SettingsAssets::find<Settings>("LogSettings"), nullptr);
}

TEST(Preferences, KeepIntegersAndTextsAcrossRuns) {
    const Folder folder;
    const QString path = folder / "sub/preferences.json";
    {
        Preferences preferences(path);
        preferences.setInt("Tutorial_3_Completed", 1);
        preferences.setText("name", QStringLiteral("سلام\n\"x\""));
        preferences.setInt("gone", 5);
        preferences.remove("gone");
    } // its end saves
    Preferences preferences(path);
    EXPECT_EQ(preferences.getInt("Tutorial_3_Completed"), 1);
    EXPECT_EQ(preferences.getText("name"), QStringLiteral("سلام\n\"x\""));
    EXPECT_FALSE(preferences.has("gone"));
    EXPECT_EQ(preferences.getInt("gone", -1), -1);
    EXPECT_EQ(preferences.getInt("name", -1), -1);
    EXPECT_EQ(preferences.getText("Tutorial_3_Completed", "none"), "none");
}

TEST(Preferences, SaveThemselvesSoonAndSurviveADamagedFile) {
    const Folder folder;
    const QString path = folder / "preferences.json";
    SteppedRealTime time;
    Preferences first(path);
    first.setInt("a", 1);
    first.setInt("b", 2);
    EXPECT_FALSE(QFile::exists(path));
    time.advance(1s);
    EXPECT_TRUE(contentOf(path).contains("\"b\": 2"));
    first.setInt("a", 3);
    time.advance(1s);

    put(path, "{\"a\": 3, \"b");
    for (int start = 1; start <= 2; ++start)
        EXPECT_EQ(Preferences(path).getInt("a"), 1) << start; // as of the save before
    EXPECT_EQ(contentOf(path + ".damaged"), "{\"a\": 3, \"b");
    ASSERT_TRUE(QFile::remove(path));
    EXPECT_EQ(Preferences(path).getInt("a"), 1) << "only the backup is left";
}

TEST(Preferences, ClearAwayWhatALostProcessLeft) {
    const Folder folder;
    const QString path = folder / "preferences.json";
    for (const auto& [name, minutes] : {std::pair("preferences.json.1a.tmp", 61),
                                        {"preferences.json.2b.tmp", 59},
                                        {"preferences.json.bak.3c.tmp", 61},
                                        {"other.json.4d.tmp", 61}}) {
        put(folder / name, "{");
        QFile file(folder / name);
        ASSERT_TRUE(file.open(QIODevice::ReadWrite));
        file.setFileTime(QDateTime::currentDateTime().addSecs(-60 * minutes),
                         QFileDevice::FileModificationTime);
    }
    const Preferences preferences(path);
    EXPECT_THAT(folder.files(), UnorderedElementsAre("preferences.json.2b.tmp", "other.json.4d.tmp"));
}

TEST(SystemRandom, IsUniformAndSafeFromSeveralThreads) {
    std::array<std::atomic<int>, 6> counts{};
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([&] {
            for (int n = 0; n < 15000; ++n) {
                ++counts.at(size_t(systemRandom().range(-1, 5) + 1));
                const double unit = systemRandom().unit();
                if (unit < 0 || unit >= 1) ADD_FAILURE() << unit;
            }
        });
    for (auto& thread : threads)
        thread.join();
    // Each expects 10,000 with a deviation of 91: more than 6 of them off means a fault
    for (const auto& count : counts)
        EXPECT_NEAR(count, 10000, 600);
    EXPECT_EQ(systemRandom().range(3, 3), 3);
    const int any = systemRandom().range(INT_MIN, INT_MAX);
    EXPECT_LT(any, INT_MAX);
}

} // namespace
