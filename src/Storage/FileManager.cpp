#include "Storage/FileManager.h"

#include "Host/Files/FileReplace.h"
#include "Host/Tasks/WorkerPool.h"
#include "Logging/VelkLog.h"
#include "Storage/StoredValue.h"
#include "Storage/TokenEnvelope.h"

#include <QDateTime>
#include <QDir>
#include <QFile>

#include <atomic>
#include <cerrno>
#include <unordered_map>

#include <fcntl.h>

namespace {

constexpr auto OwnerOnly = QFileDevice::ReadOwner | QFileDevice::WriteOwner;

struct PathState {
    std::recursive_mutex lock;
    quint64 storedSnapshot = 0; //!< number of the newest one in the file; guarded by the lock
};

PathState& stateOf(const QString& path) {
    static std::mutex mutex;
    static std::unordered_map<QString, PathState> states; // its elements never move
    const std::lock_guard guard(mutex);
    return states[path];
}

//! A value as it was when its save was called.
struct Snapshot {
    quint64 number;
    QByteArray bytes;
};

template <class T>
Snapshot snapshotOf(const T& value) {
    static std::atomic<quint64> lastNumber = 0;
    return {++lastNumber, StoredValue::of(value).toBytes()};
}

bool store(const QString& path, const Snapshot& snapshot) {
    try {
        PathState& state = stateOf(path);
        const std::lock_guard guard(state.lock);
        // A later save has overtaken this one
        if (snapshot.number < state.storedSnapshot) return true;
        FileManager::WriteAtomic(path, snapshot.bytes);
        state.storedSnapshot = snapshot.number;
        return true;
    } catch (const StorageError& error) {
        VelkLog::Error(QString::fromUtf8(error.what()));
        return false;
    }
}

template <class T>
bool isNothing(const T& value) {
    if constexpr (records::isList<T>)
        return value.isEmpty();
    else if constexpr (requires { value.use_count(); })
        return !value;
    else
        return false;
}

template <class T>
bool save(const QString& path, const T& value) {
    return !isNothing(value) && store(path, snapshotOf(value));
}

QCoro::Task<bool> storeOnWorker(QString path, std::optional<Snapshot> snapshot) {
    return host::onWorker([path, snapshot] { return snapshot && store(path, *snapshot); });
}

template <class T>
QCoro::Task<bool> SaveSerializedAsync(const QString& path, const T& value) {
    return storeOnWorker(path, isNothing(value) ? std::nullopt : std::optional(snapshotOf(value)));
}

//! All bytes of the file; null if there is none.
QByteArray readFile(const QString& path) {
    QFile file(path);
    if (!file.exists()) return {};
    if (!file.open(QIODevice::ReadOnly)) throw StorageError("IOException", file.errorString());
    const QByteArray bytes = file.readAll();
    if (file.error() != QFileDevice::NoError) throw StorageError("IOException", file.errorString());
    return bytes.isNull() ? QByteArray("") : bytes;
}

enum class Failures { Logged, Silent };

template <class T>
T load(const QString& path, Failures failures = Failures::Logged) {
    try {
        const QByteArray bytes = readFile(path);
        if (bytes.isNull()) return T();
        const StoredValue stored = StoredValue::fromBytes(bytes);
        if (stored.type != StoredValue::typeName<T>())
            throw StorageError("InvalidCastException",
                               "The file holds another type: " + QString::fromUtf8(stored.type));
        T value = stored.as<T>();
        return isNothing(value) ? T() : value;
    } catch (const StorageError& error) {
        if (failures == Failures::Logged) VelkLog::Error(QString::fromUtf8(error.what()));
        return T();
    }
}

template <class T>
QCoro::Task<T> LoadSerializedAsync(QString path, Failures failures = Failures::Logged) {
    return host::onWorker([path, failures] {
        const std::lock_guard guard(FileManager::GetPathLock(path));
        return load<T>(path, failures);
    });
}

//! For a file beside which no other can be made. The space is claimed first: the old content must not go for
//! want of it.
void writeInPlace(const QString& path, const QByteArray& content) {
    QFile file(path);
    if (!file.open(QIODevice::ReadWrite, OwnerOnly)) throw StorageError("IOException", file.errorString());
    const qint64 oldSize = file.size();
    if (const int error = ::posix_fallocate(file.handle(), 0, std::max<qint64>(content.size(), 1))) {
        file.resize(oldSize);
        throw StorageError("IOException", qt_error_string(error));
    }
    if (file.write(content) != content.size() || !file.flush() || !file.resize(content.size()))
        throw StorageError("IOException", file.errorString());
    if (const auto flushed = host::flushToDevice(file); !flushed)
        throw StorageError("IOException", flushed.error);
}

} // namespace

FileManager::FileManager(const QString& folder, std::function<QString()> deviceIdentity)
    : applicationPath(folder), images(folder), m_deviceIdentity(std::move(deviceIdentity)) {
    QDir().mkpath(applicationPath);
    QFile::setPermissions(applicationPath, OwnerOnly | QFileDevice::ExeOwner);
    ReclaimStaleTempFiles();
}

void FileManager::WriteAtomic(const QString& finalPath, const QByteArray& content) {
    const std::lock_guard guard(GetPathLock(finalPath));
    bool begun = false;
    const host::FileOutcome outcome = host::writeFileAtomically(finalPath, [&](QFileDevice& file) {
        begun = true;
        return file.write(content) == content.size();
    });
    if (outcome) return;
    const bool diskIsFull =
        outcome.error == qt_error_string(ENOSPC) || outcome.error == qt_error_string(EDQUOT);
    if (begun || diskIsFull) throw StorageError("IOException", outcome.error);
    VelkLog::Warning("WriteAtomic temp write failed (IOException)");
    writeInPlace(finalPath, content);
}

std::recursive_mutex& FileManager::GetPathLock(const QString& path) { return stateOf(path).lock; }

void FileManager::ReclaimStaleTempFiles() {
    const QDateTime cutoffUtc = QDateTime::currentDateTimeUtc().addSecs(-3600);
    const int count = DeleteStaleByPattern(applicationPath, "*.velk.*.tmp", cutoffUtc) +
                      DeleteStaleByPattern(applicationPath, "*.velk.*.bak", cutoffUtc);
    if (count > 0) VelkLog::Warning(QString("WriteAtomic reclaimed %1 stale temp files").arg(count));
}

int FileManager::DeleteStaleByPattern(const QString& folder, const QString& pattern,
                                      const QDateTime& cutoffUtc) {
    int count = 0;
    for (const QFileInfo& file : QDir(folder).entryInfoList({pattern}, QDir::Files | QDir::CaseSensitive))
        if (file.lastModified() < cutoffUtc && QFile::remove(file.filePath())) ++count;
    return count;
}

void FileManager::Logout() { QDir(applicationPath).removeRecursively(); }

void FileManager::DeleteData(bool recursive) {
    if (!(recursive ? QDir(applicationPath).removeRecursively() : QDir().rmdir(applicationPath)))
        throw StorageError("IOException",
                           QStringLiteral("The folder of the app's data could not be deleted"));
}

bool FileManager::SaveUserOnFile(const std::shared_ptr<User>& user) { return save(PathUserData, user); }
bool FileManager::SaveLocalDataOnFile(const LocalData& localData) { return save(PathLocalData, localData); }
bool FileManager::SaveAllDataOnFile(const UserData& userData) {
    return save(PathAllData, userData.CloneForCatalogSave());
}
bool FileManager::SaveBotOnFile(const List<Bot>& bots) { return save(PathBotData, bots); }
bool FileManager::SaveGameOnFile(const List<std::shared_ptr<Game>>& games) {
    return save(PathServerGames, games);
}

QCoro::Task<bool> FileManager::SaveUserOnFileAsync(const std::shared_ptr<User>& user) {
    return SaveSerializedAsync(PathUserData, user);
}
QCoro::Task<bool> FileManager::SaveLocalDataOnFileAsync(const LocalData& localData) {
    return SaveSerializedAsync(PathLocalData, localData);
}
QCoro::Task<bool> FileManager::SaveAllDataOnFileAsync(const UserData& userData) {
    return SaveSerializedAsync(PathAllData, userData.CloneForCatalogSave());
}
QCoro::Task<bool> FileManager::SaveBotOnFileAsync(const List<Bot>& bots) {
    return SaveSerializedAsync(PathBotData, bots);
}
QCoro::Task<bool> FileManager::SaveGameOnFileAsync(const List<std::shared_ptr<Game>>& games) {
    return SaveSerializedAsync(PathServerGames, games);
}

std::shared_ptr<User> FileManager::LoadUserFromFile() const {
    return load<std::shared_ptr<User>>(PathUserData);
}
std::optional<LocalData> FileManager::LoadLocalDataFromFile() const {
    return load<std::optional<LocalData>>(PathLocalData);
}
std::optional<UserData> FileManager::LoadAllDataFromFile() const {
    return load<std::optional<UserData>>(PathAllData);
}
List<Bot> FileManager::LoadBotFromFile() const { return load<List<Bot>>(PathBotData, Failures::Silent); }
List<std::shared_ptr<Game>> FileManager::LoadGameFromFile() const {
    return load<List<std::shared_ptr<Game>>>(PathServerGames);
}

QCoro::Task<std::shared_ptr<User>> FileManager::LoadUserFromFileAsync() const {
    return LoadSerializedAsync<std::shared_ptr<User>>(PathUserData);
}
QCoro::Task<std::optional<LocalData>> FileManager::LoadLocalDataFromFileAsync() const {
    return LoadSerializedAsync<std::optional<LocalData>>(PathLocalData);
}
QCoro::Task<std::optional<UserData>> FileManager::LoadAllDataFromFileAsync() const {
    return LoadSerializedAsync<std::optional<UserData>>(PathAllData);
}
QCoro::Task<List<Bot>> FileManager::LoadBotFromFileAsync() const {
    return LoadSerializedAsync<List<Bot>>(PathBotData, Failures::Silent);
}
QCoro::Task<List<std::shared_ptr<Game>>> FileManager::LoadGameFromFileAsync() const {
    return LoadSerializedAsync<List<std::shared_ptr<Game>>>(PathServerGames);
}

void FileManager::SavePlayedGameData(const Room& activeRoom, const Game& activeGame) {
    try {
        WriteAtomic(PathPlayedGame,
                    StoredValue::of(activeRoom).toBytes() + '\n' + StoredValue::of(activeGame).toBytes());
    } catch (const StorageError& error) {
        VelkLog::Error(QString::fromUtf8(error.what()));
    }
}

void FileManager::SaveSecureKey(const std::optional<Token>& token) {
    if (!token) return;
    try {
        const TokenEnvelope envelope(m_deviceIdentity());
        WriteAtomic(PathTokenFile, envelope.EncryptTokenEnvelope(StoredValue::of(*token).toBytes()));
    } catch (const StorageError& error) {
        VelkLog::Warning(QString("SaveSecureKey failed (%1)").arg(error.kind));
    }
}

std::optional<Token> FileManager::LoadTokenFromFile() const {
    try {
        QByteArray bytes = readFile(PathTokenFile);
        if (bytes.isEmpty()) return std::nullopt;
        if (TokenEnvelope::HasTokenMagic(bytes)) {
            const auto plain = TokenEnvelope(m_deviceIdentity()).TryDecryptTokenEnvelope(bytes);
            if (!plain) {
                VelkLog::Warning("LoadTokenFromFile rejected encrypted record");
                return std::nullopt;
            }
            bytes = *plain;
        }
        return StoredValue::fromBytes(bytes).as<std::optional<Token>>();
    } catch (const StorageError& error) {
        VelkLog::Warning(QString("LoadTokenFromFile failed (%1)").arg(error.kind));
        return std::nullopt;
    }
}
