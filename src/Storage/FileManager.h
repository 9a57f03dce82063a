#pragma once

#include "Core/Records/UserData.h"
#include "Storage/ImageCache.h"

#include <QCoro/QCoroTask>

#include <functional>
#include <mutex>

//! The app's stored files. Each is replaced whole or not at all: a save that fails, for a full disk or an end
//! of the process, leaves the old file as it was.
//!
//! Saves take their value's state at once, on the calling thread, so records may change while a background
//! save is under way. Of several saves of one file the one called last prevails, whichever ends last. Saves
//! give false, and loads null, when they fail; the log says why.
class FileManager {
public:
    //! The files lie directly in `applicationPath`, which is made if it is missing and closed to other users.
    //! `deviceIdentity` gives the device's id, which opens the token file.
    FileManager(const QString& applicationPath, std::function<QString()> deviceIdentity);

    const QString applicationPath;
    const QString PathLocalData = applicationPath + QStringLiteral("/LocalData.velk");
    const QString PathUserData = applicationPath + QStringLiteral("/UserData.velk");
    const QString PathAllData = applicationPath + QStringLiteral("/AllData.velk");
    const QString PathTokenFile = applicationPath + QStringLiteral("/Token.velk");
    const QString PathServerGames = applicationPath + QStringLiteral("/Game.velk");
    const QString PathBotData = applicationPath + QStringLiteral("/Bot.velk");
    const QString PathPlayedGame = applicationPath + QStringLiteral("/PlayedGame.velk");

    //! Pictures of the server.
    ImageCache images;

    // Nothing is written, and the result is false, for null and for an empty list.
    bool SaveUserOnFile(const std::shared_ptr<User>& user);
    bool SaveLocalDataOnFile(const LocalData& localData);
    //! Leaves the token out: it has a file of its own.
    bool SaveAllDataOnFile(const UserData& userData);
    bool SaveBotOnFile(const List<Bot>& bots);
    bool SaveGameOnFile(const List<std::shared_ptr<Game>>& games);

    QCoro::Task<bool> SaveUserOnFileAsync(const std::shared_ptr<User>& user);
    QCoro::Task<bool> SaveLocalDataOnFileAsync(const LocalData& localData);
    QCoro::Task<bool> SaveAllDataOnFileAsync(const UserData& userData);
    QCoro::Task<bool> SaveBotOnFileAsync(const List<Bot>& bots);
    QCoro::Task<bool> SaveGameOnFileAsync(const List<std::shared_ptr<Game>>& games);

    // A stored empty list counts as none.
    std::shared_ptr<User> LoadUserFromFile() const;
    std::optional<LocalData> LoadLocalDataFromFile() const;
    std::optional<UserData> LoadAllDataFromFile() const;
    List<Bot> LoadBotFromFile() const;
    List<std::shared_ptr<Game>> LoadGameFromFile() const;

    // These wait for a save of the same file that is under way.
    QCoro::Task<std::shared_ptr<User>> LoadUserFromFileAsync() const;
    QCoro::Task<std::optional<LocalData>> LoadLocalDataFromFileAsync() const;
    QCoro::Task<std::optional<UserData>> LoadAllDataFromFileAsync() const;
    QCoro::Task<List<Bot>> LoadBotFromFileAsync() const;
    QCoro::Task<List<std::shared_ptr<Game>>> LoadGameFromFileAsync() const;

    //! The room and the game that are being played, one after the other.
    void SavePlayedGameData(const Room& activeRoom, const Game& activeGame);

    //! Stores the login tokens, encrypted. A failure shows in the log only.
    void SaveSecureKey(const std::optional<Token>& token);
    //! Also reads files from before tokens were encrypted.
    std::optional<Token> LoadTokenFromFile() const;

    //! Replaces the whole content of a file; throws StorageError if that fails. Any thread may call it.
    static void WriteAtomic(const QString& finalPath, const QByteArray& content);
    //! The lock that is held during every write of that path.
    static std::recursive_mutex& GetPathLock(const QString& path);

    //! Deletes everything that the app has stored.
    void Logout();
    //! Deletes the folder: with all that is in it, or only if it is empty. Throws StorageError if it stays.
    void DeleteData(bool recursive);

private:
    void ReclaimStaleTempFiles();
    static int DeleteStaleByPattern(const QString& folder, const QString& pattern,
                                    const QDateTime& cutoffUtc);

    std::function<QString()> m_deviceIdentity;
};
