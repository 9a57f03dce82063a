#pragma once

#include "Storage/FileManager.h"
#include "Storage/GamesManager.h"

//! Owns the app's stored files and brings what they hold into the live data. Each operation gives false, and
//! changes nothing, when its file is missing or damaged. For the main thread; hold it by std::shared_ptr.
class FileManagerController : public std::enable_shared_from_this<FileManagerController> {
public:
    //! Where loaded values go.
    struct Live {
        std::shared_ptr<UserData> userData;
        std::shared_ptr<GamesManager> gamesManager;
        std::function<void(const List<Bot>&)> setBotList;
    };

    FileManagerController(std::shared_ptr<FileManager> files, Live live);

    const std::shared_ptr<FileManager> fileManager;

    bool GetLocalDataFromFile();
    bool GetUserFromFile();
    //! Takes over all catalogues. The live token, user and local data stay.
    bool GetAllDataFromFile();
    bool GetBotFromFile();
    bool GetGameFromFile();

    QCoro::Task<bool> GetLocalDataFromFileAsync();
    QCoro::Task<bool> GetUserFromFileAsync();
    QCoro::Task<bool> GetAllDataFromFileAsync();
    QCoro::Task<bool> GetBotFromFileAsync();
    QCoro::Task<bool> GetGameFromFileAsync();

    //! Everything that an offline start needs, in the order above; the first file that fails ends it.
    QCoro::Task<bool> LoadAllDataFromDevice();

    //! Signs in with the stored token if `isValid` accepts it, which may renew it at the server.
    QCoro::Task<bool> GetTokenFromFile(std::function<QCoro::Task<bool>(Token)> isValid);

private:
    // Each puts a loaded value into the live data; false for null
    bool take(std::optional<LocalData> localData);
    bool take(std::shared_ptr<User> user);
    bool take(std::optional<UserData> loaded);
    bool take(const List<Bot>& bots);
    bool take(const List<std::shared_ptr<Game>>& games);
    template <class T>
    QCoro::Task<bool> takeLater(QCoro::Task<T> loading);

    Live m_live;
};
