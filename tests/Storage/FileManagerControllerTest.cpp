#include "Storage/FileManagerController.h"
#include "Storage/StoredValue.h"
#include "StorageFixture.h"

using testing::SizeIs;

namespace {

class Controller : public StorageTest {
protected:
    std::shared_ptr<UserData> live = std::make_shared<UserData>();
    std::shared_ptr<GamesManager> games = std::make_shared<GamesManager>();
    List<Bot> botList;
    std::shared_ptr<FileManagerController> controller = std::make_shared<FileManagerController>(
        std::make_shared<FileManager>(folder.path(), [] { return QString("device"); }),
        FileManagerController::Live{live, games, [this](const List<Bot>& bots) { botList = bots; }});

    //! Catalogues with an older copy of the user.
    static UserData catalogues() {
        UserData data;
        data.user = userNamed("old");
        data.user->UserGameLevel = {UserGameLevel{.GameId = 3}};
        data.localData.rateUs = false;
        data.mainUnit = {MainUnit()};
        return data;
    }
};

TEST_F(Controller, LoadsEverythingForAnOfflineStartUpToTheFirstMissingFile) {
    LocalData local;
    local.rateUs = true;
    files.SaveLocalDataOnFile(local);
    files.SaveUserOnFile(userNamed("stored"));
    EXPECT_FALSE(QCoro::waitFor(controller->LoadAllDataFromDevice()));
    EXPECT_TRUE(live->localData.rateUs);
    EXPECT_EQ(live->user->Name, "stored");

    files.SaveAllDataOnFile(catalogues());
    files.SaveGameOnFile({std::make_shared<Game>()});
    EXPECT_FALSE(QCoro::waitFor(controller->LoadAllDataFromDevice()));
    EXPECT_TRUE(games->ServerGames.isNull()) << "no bots, so the games are not loaded";

    files.SaveBotOnFile({Bot(), Bot()});
    live->token = Token();
    EXPECT_TRUE(QCoro::waitFor(controller->LoadAllDataFromDevice()));
    EXPECT_EQ(live->user->Name, "stored");
    EXPECT_TRUE(live->localData.rateUs);
    EXPECT_TRUE(live->token);
    EXPECT_THAT(live->mainUnit, SizeIs(1));
    EXPECT_THAT(live->serverBot, SizeIs(2));
    EXPECT_THAT(botList, SizeIs(2));
    EXPECT_THAT(games->ServerGames, SizeIs(1));
    EXPECT_EQ(live->ServerGames, games->ServerGames);
}

TEST_F(Controller, TakesTheStoredUserOnlyWhereThereIsNone) {
    EXPECT_FALSE(controller->GetAllDataFromFile());
    files.SaveAllDataOnFile(catalogues());
    EXPECT_TRUE(controller->GetAllDataFromFile());
    EXPECT_EQ(live->user->Name, "old");
    live->user = userNamed("live");
    EXPECT_TRUE(controller->GetAllDataFromFile());
    EXPECT_EQ(live->user->Name, "live");
    EXPECT_THAT(live->user->UserGameLevel, SizeIs(1)) << "a login doesn't bring these";
    live->user->UserGameLevel = List<UserGameLevel>{UserGameLevel{}, UserGameLevel{}};
    EXPECT_TRUE(controller->GetAllDataFromFile());
    EXPECT_THAT(live->user->UserGameLevel, SizeIs(2));
    live->user = userNamed("another");
    live->user->Id = 8;
    EXPECT_TRUE(controller->GetAllDataFromFile());
    EXPECT_TRUE(live->user->UserGameLevel.isNull());
}

TEST_F(Controller, KeepsATokenThatIsNewerThanTheStoredOne) {
    Token stored;
    stored.UserId = 5;
    stored.AccessToken = "stored";
    controller->fileManager->SaveSecureKey(stored);
    bool valid = false;
    bool loggedIn = false;
    const auto signIn = [&] {
        return QCoro::waitFor(controller->GetTokenFromFile([&](Token) -> QCoro::Task<bool> {
            if (loggedIn) live->token->AccessToken = "newer";
            co_return valid;
        }));
    };
    EXPECT_FALSE(signIn());
    EXPECT_FALSE(live->token || live->user);
    valid = true;
    EXPECT_TRUE(signIn());
    EXPECT_EQ(live->token->AccessToken, "stored");
    EXPECT_EQ(live->user->Id, 5);
    loggedIn = true;
    live->user->Id = 0;
    EXPECT_TRUE(signIn());
    EXPECT_EQ(live->token->AccessToken, "newer");
    EXPECT_EQ(live->user->Id, 5);
}

TEST_F(Controller, AFolderWithFilesGoesOnlyWithThem) {
    live->user = userNamed("player");
    ASSERT_TRUE(GamesManager::SaveGameData(files, *live));
    QImage portrait(3, 2, QImage::Format_RGB32);
    portrait.fill(Qt::red);
    ASSERT_TRUE(files.images.SaveImageProfile("avatars/7.png", portrait));

    EXPECT_THROW(files.DeleteData(false), StorageError);
    EXPECT_EQ(files.LoadUserFromFile()->Name, "player");
    EXPECT_EQ(QImage(folder.filePath("avatars/7.png")), portrait);
    files.DeleteData(true);
    EXPECT_FALSE(QDir(folder.path()).exists());
}

} // namespace
