#include "Storage/FileManagerController.h"

#include "Logging/VelkLog.h"
#include "Storage/Belongings.h"

FileManagerController::FileManagerController(std::shared_ptr<FileManager> files, Live live)
    : fileManager(std::move(files)), m_live(std::move(live)) {}

bool FileManagerController::take(std::optional<LocalData> localData) {
    if (!localData) return false;
    m_live.userData->localData = *std::move(localData);
    return true;
}

bool FileManagerController::take(std::shared_ptr<User> user) {
    if (!user) return false;
    m_live.userData->user = std::move(user);
    return true;
}

bool FileManagerController::take(std::optional<UserData> loaded) {
    if (!loaded) return false;
    UserData& live = *m_live.userData;
    loaded->token = live.token;
    loaded->localData = live.localData;
    if (live.user && loaded->user) {
        // Who has signed in last may never have got as far as saving catalogues
        if (loaded->user->Id != live.user->Id)
            forgetBelongings(*loaded);
        else if (live.user->UserGameLevel.isNull()) // a login doesn't bring the progress
            live.user->UserGameLevel = loaded->user->UserGameLevel;
    }
    if (live.user) loaded->user = live.user;
    live = *std::move(loaded);
    return true;
}

bool FileManagerController::take(const List<Bot>& bots) {
    if (bots.isNull()) return false;
    m_live.userData->serverBot = bots;
    m_live.setBotList(bots);
    return true;
}

bool FileManagerController::take(const List<std::shared_ptr<Game>>& games) {
    if (games.isNull()) return false;
    m_live.gamesManager->ServerGames = games;
    m_live.userData->ServerGames = games;
    return true;
}

template <class T>
QCoro::Task<bool> FileManagerController::takeLater(QCoro::Task<T> loading) {
    const auto self = shared_from_this();
    co_return self->take(co_await loading);
}

bool FileManagerController::GetLocalDataFromFile() { return take(fileManager->LoadLocalDataFromFile()); }
bool FileManagerController::GetUserFromFile() { return take(fileManager->LoadUserFromFile()); }
bool FileManagerController::GetAllDataFromFile() { return take(fileManager->LoadAllDataFromFile()); }
bool FileManagerController::GetBotFromFile() { return take(fileManager->LoadBotFromFile()); }
bool FileManagerController::GetGameFromFile() { return take(fileManager->LoadGameFromFile()); }

QCoro::Task<bool> FileManagerController::GetLocalDataFromFileAsync() {
    return takeLater(fileManager->LoadLocalDataFromFileAsync());
}
QCoro::Task<bool> FileManagerController::GetUserFromFileAsync() {
    return takeLater(fileManager->LoadUserFromFileAsync());
}
QCoro::Task<bool> FileManagerController::GetAllDataFromFileAsync() {
    return takeLater(fileManager->LoadAllDataFromFileAsync());
}
QCoro::Task<bool> FileManagerController::GetBotFromFileAsync() {
    return takeLater(fileManager->LoadBotFromFileAsync());
}
QCoro::Task<bool> FileManagerController::GetGameFromFileAsync() {
    return takeLater(fileManager->LoadGameFromFileAsync());
}

QCoro::Task<bool> FileManagerController::LoadAllDataFromDevice() {
    const auto self = shared_from_this();
    // The user and the local data come first, so that the older copies among the catalogues do not count
    // One wait a statement: in `co_await a && co_await b`, gcc 12 runs b even when a gives false
    if (!co_await self->GetLocalDataFromFileAsync()) co_return false;
    if (!co_await self->GetUserFromFileAsync()) co_return false;
    if (!co_await self->GetAllDataFromFileAsync()) co_return false;
    if (!co_await self->GetBotFromFileAsync()) co_return false;
    co_return co_await self->GetGameFromFileAsync();
}

QCoro::Task<bool> FileManagerController::GetTokenFromFile(std::function<QCoro::Task<bool>(Token)> isValid) {
    const auto self = shared_from_this();
    const std::optional<Token> stored = fileManager->LoadTokenFromFile();
    if (!stored) co_return false;
    const auto accessToken = [&] {
        const auto& token = self->m_live.userData->token;
        return token ? token->AccessToken : QString();
    };
    const QString before = accessToken();
    if (!co_await isValid(*stored)) {
        VelkLog::Warning(QString::fromStdString(DateTime::utcNow().toText()) + " : Token Not Valid!");
        co_return false;
    }
    UserData& live = *self->m_live.userData;
    // A login or a renewal that ended meanwhile has the newer token
    if (accessToken() == before) live.token = stored;
    if (!live.user) live.user = std::make_shared<User>();
    live.user->Id = stored->UserId;
    co_return true;
}
