#include "Core/Records/Serializer.h"
#include "StorageFixture.h"

#include <QElapsedTimer>

#include <algorithm>
#include <csignal>
#include <random>
#include <thread>

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace std::chrono_literals;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

template <class T>
QString jsonOf(const T& value) {
    return Serializer::Serialize(value, Serializer::Nulls::Written);
}

class ModelFiles : public StorageTest {};

TEST_F(ModelFiles, GiveBackEveryValueAndAreClosedToOthers) {
    const auto user = userNamed("نام \n\"x\"");
    user->Description = "";
    user->BirthDate = DateTime::fromText("1999-03-21T04:05:06.1234567Z");
    user->UserScore = std::numeric_limits<qint64>::max();
    auto game = std::make_shared<Game>();
    game->user = nullptr; // starts as a blank user
    Bot bot;
    bot.user = userNamed("bot");
    UserData data;
    data.user = user;
    data.ServerGames = {game};
    data.token = Token();
    data.token->AccessToken = "secret";
    LocalData local;
    local.rateUsLaterCounter = -1;

    EXPECT_TRUE(files.SaveUserOnFile(user));
    EXPECT_TRUE(files.SaveLocalDataOnFile(local));
    EXPECT_TRUE(files.SaveAllDataOnFile(data));
    EXPECT_TRUE(QCoro::waitFor(files.SaveBotOnFileAsync({bot})));
    EXPECT_TRUE(QCoro::waitFor(files.SaveGameOnFileAsync({game})));

    EXPECT_EQ(jsonOf(files.LoadUserFromFile()), jsonOf(user));
    EXPECT_EQ(jsonOf(QCoro::waitFor(files.LoadLocalDataFromFileAsync())), jsonOf(local));
    EXPECT_EQ(jsonOf(files.LoadBotFromFile()), jsonOf(List<Bot>{bot}));
    EXPECT_EQ(jsonOf(QCoro::waitFor(files.LoadGameFromFileAsync())), jsonOf(data.ServerGames));
    EXPECT_EQ(jsonOf(files.LoadAllDataFromFile()), jsonOf(data.CloneForCatalogSave()));
    EXPECT_FALSE(contentOf(files.PathAllData).contains("secret"));

    const auto owner = QFile::ReadOwner | QFile::WriteOwner | QFile::ReadUser | QFile::WriteUser;
    for (const QString& name : filesThere())
        EXPECT_EQ(QFile::permissions(folder.filePath(name)), owner) << name.toStdString();
    EXPECT_EQ(QFile::permissions(folder.path()), owner | QFile::ExeOwner | QFile::ExeUser);
    EXPECT_THAT(filesThere(), SizeIs(5)) << "nothing else is left behind";
}

TEST_F(ModelFiles, ThatAreUnusableGiveNullAndStay) {
    ASSERT_TRUE(files.SaveUserOnFile(userNamed("someone")));
    const QByteArray user = contentOf(files.PathUserData);
    QByteArray changed = user;
    changed.replace("someone", "anybody");
    takeLog();

    for (const QByteArray& content :
         {user.left(user.size() / 2), changed, QByteArray("garbage"), QByteArray("")}) {
        write(files.PathUserData, content);
        EXPECT_FALSE(files.LoadUserFromFile());
        EXPECT_THAT(takeLog(), SizeIs(1));
        EXPECT_FALSE(QCoro::waitFor(files.LoadUserFromFileAsync()));
        EXPECT_THAT(takeLog(), SizeIs(1));
        EXPECT_EQ(contentOf(files.PathUserData), content);
    }
    // Another type: an error, except for bots, which the server gives anew
    write(files.PathServerGames, user);
    write(files.PathBotData, user);
    EXPECT_TRUE(files.LoadGameFromFile().isNull());
    EXPECT_THAT(takeLog(), SizeIs(1));
    EXPECT_TRUE(files.LoadBotFromFile().isNull());
    EXPECT_TRUE(QCoro::waitFor(files.LoadBotFromFileAsync()).isNull());
    EXPECT_FALSE(files.LoadLocalDataFromFile()) << "there is none";
    EXPECT_THAT(takeLog(), IsEmpty());
}

TEST_F(ModelFiles, AreNotReplacedByNothing) {
    ASSERT_TRUE(files.SaveBotOnFile({Bot()}));
    ASSERT_TRUE(files.SaveUserOnFile(userNamed("someone")));
    EXPECT_FALSE(files.SaveBotOnFile({}));
    EXPECT_FALSE(QCoro::waitFor(files.SaveBotOnFileAsync(List<Bot>::emptyList())));
    EXPECT_FALSE(files.SaveUserOnFile(nullptr));
    EXPECT_FALSE(QCoro::waitFor(files.SaveUserOnFileAsync(nullptr)));
    EXPECT_THAT(files.LoadBotFromFile(), SizeIs(1));
    EXPECT_TRUE(files.LoadUserFromFile());
    EXPECT_THAT(takeLog(), IsEmpty());
}

TEST_F(ModelFiles, HoldWhatTheLastCalledSaveWasGiven) {
    const auto user = userNamed("first");
    std::unique_lock writing(FileManager::GetPathLock(files.PathUserData));
    auto older = files.SaveUserOnFileAsync(user);
    user->Name = "changed after the call";
    auto loading = files.LoadUserFromFileAsync();
    std::this_thread::sleep_for(20ms);
    EXPECT_FALSE(older.isReady() || loading.isReady()) << "both wait for the write that is under way";
    writing.unlock();
    EXPECT_TRUE(QCoro::waitFor(std::move(older)));
    EXPECT_EQ(files.LoadUserFromFile()->Name, "first");
    QCoro::waitFor(std::move(loading));

    writing.lock();
    older = files.SaveUserOnFileAsync(userNamed("older"));
    std::this_thread::sleep_for(20ms);
    EXPECT_TRUE(files.SaveUserOnFile(userNamed("newer")));
    writing.unlock();
    EXPECT_TRUE(QCoro::waitFor(std::move(older)));
    EXPECT_EQ(files.LoadUserFromFile()->Name, "newer");
}

TEST_F(ModelFiles, AreWholeWheneverTheProcessIsKilled) {
    // The size changes with every save, and all texts in a file are alike
    const auto save = [this](int round) {
        auto user = userNamed(QString::number(round));
        user->Description = QString(round * 7919 % 200'000, u'x') + QString::number(round);
        return files.SaveUserOnFile(user);
    };
    ASSERT_TRUE(save(0));
    QElapsedTimer clock;
    clock.start();
    ASSERT_TRUE(save(1));
    std::uniform_int_distribution<qint64> delay(0, 2 * clock.nsecsElapsed());
    std::mt19937 random(5);
    int last = 1, cutOff = 0;
    for (int i = 0; i < 60; ++i) {
        int saving[2];
        ASSERT_EQ(::pipe(saving), 0);
        const pid_t child = ::fork();
        ASSERT_GE(child, 0);
        if (child == 0)
            for (int round = last + 1;; ++round)
                if (!save(round) || ::write(saving[1], "", 1) != 1) ::_exit(1);
        ::close(saving[1]);
        char byte;
        ASSERT_EQ(::read(saving[0], &byte, 1), 1);
        const qint64 wait = delay(random);
        clock.start();
        // Every other one in the middle of a save, as soon as its temporary file is seen
        while (clock.nsecsElapsed() < (i % 2 ? 1'000'000'000 : wait))
            if (i % 2 && filesThere().size() > 1) break;
        ::kill(child, SIGKILL);
        ::waitpid(child, nullptr, 0);
        ::close(saving[0]);

        const auto user = files.LoadUserFromFile();
        ASSERT_TRUE(user) << "after " << i << " kills: " << takeLog().join('\n').toStdString();
        ASSERT_TRUE(user->Description.endsWith(user->Name));
        ASSERT_GT(user->Name.toInt(), last);
        last = user->Name.toInt();
        cutOff += int(filesThere().size()) - 1;
        for (const QString& name : filesThere())
            if (name.endsWith(".tmp")) QFile::remove(folder.filePath(name));
    }
    EXPECT_GT(cutOff, 0) << "no kill came during a save";
}

TEST_F(ModelFiles, StayWhenTheDiskIsFull) {
    ASSERT_TRUE(files.SaveUserOnFile(userNamed("old")));
    const auto big = userNamed(QString(100'000, u'x'));
    takeLog();

    // The system refuses to write further, as it does on a full disk
    rlimit before;
    ASSERT_EQ(::getrlimit(RLIMIT_FSIZE, &before), 0);
    const auto oldHandler = std::signal(SIGXFSZ, SIG_IGN);
    const rlimit small = {10'000, before.rlim_max};
    ASSERT_EQ(::setrlimit(RLIMIT_FSIZE, &small), 0);
    const bool saved = files.SaveUserOnFile(big);
    const bool savedLater = QCoro::waitFor(files.SaveUserOnFileAsync(big));
    ::setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, oldHandler);

    EXPECT_FALSE(saved || savedLater);
    EXPECT_THAT(takeLog(), SizeIs(2));
    EXPECT_EQ(files.LoadUserFromFile()->Name, "old");
    EXPECT_THAT(filesThere(), ElementsAre("UserData.velk"));
}

TEST_F(ModelFiles, AreWrittenInPlaceWhereNoOtherFileCanBeMade) {
    const QString path = folder.filePath(QString(250, u'n')); // no room for a temporary name
    FileManager::WriteAtomic(path, "a longer old text");
    FileManager::WriteAtomic(path, "new");
    EXPECT_EQ(contentOf(path), "new");
    EXPECT_THAT(takeLog(),
                testing::AllOf(SizeIs(2), Each(testing::Truly([](const QString& text) {
                                   return text.endsWith("WriteAtomic temp write failed (IOException)");
                               }))));
}

TEST_F(ModelFiles, StartWithoutWhatEarlierRunsLeftBehind) {
    const struct {
        QString name;
        int minutes;
        bool stays;
    } cases[] = {
        {"UserData.velk.0123456789abcdef0123456789abcdef.tmp", 120, false},
        {"Bot.velk.0123456789abcdef0123456789abcdef.bak", 61, false},
        {"UserData.velk.fedcba9876543210fedcba9876543210.tmp", 10, true},
        {"UserData.velk", 120, true},
        {"other.tmp", 120, true},
        {"sub/Bot.velk.0123456789abcdef0123456789abcdef.tmp", 120, true},
    };
    for (const auto& one : cases) {
        write(folder.filePath(one.name), "x");
        QFile file(folder.filePath(one.name));
        ASSERT_TRUE(file.open(QIODevice::ReadWrite));
        file.setFileTime(QDateTime::currentDateTimeUtc().addSecs(-60 * one.minutes),
                         QFile::FileModificationTime);
    }
    FileManager next(folder.path(), {});
    for (const auto& one : cases)
        EXPECT_EQ(QFile::exists(folder.filePath(one.name)), one.stays) << one.name.toStdString();
    EXPECT_THAT(takeLog(), ElementsAre(testing::Truly([](const QString& text) {
                    return text.endsWith("WriteAtomic reclaimed 2 stale temp files");
                })));
}

} // namespace
