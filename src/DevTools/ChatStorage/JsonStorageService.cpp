/*
 * Keeps all chats in memory and gives each chat a file of its own, which is written whole when
 * something in the chat changes. Init() fills the maps from the folder and must come before other
 * calls, as it sets the folder and the next free id. After that, reads are answered from the maps
 * alone, while changes go to the maps first and then to the files. Close() writes everything once
 * more before it empties the maps.
 */
#include "DevTools/ChatStorage/JsonStorageService.h"

#include "Core/Records/Json.h"
#include "Core/Records/Serializer.h"
#include "Host/Files/AppFolders.h"
#include "Host/Files/FileReplace.h"
#include "Logging/VelkLog.h"

#include <QDir>
#include <QSet>

#include <algorithm>
#include <filesystem>

namespace chatsample {

//! What a chat's file holds.
struct ChatMessageListWrapper {
    Q_GADGET
    FIELD(QString, chatId);
    FIELD(QList<ChatMessagePtr>, messages);
};

//! A map as the file has it: the value at a place belongs to the key at the same place.
struct SerializableDict {
    Q_GADGET
    FIELD(QList<QString>, keys);
    FIELD(QList<qint64>, values);
};

static const QString SyncFile = QStringLiteral("_sync.json");

//! Ids may hold anything, also a path to somewhere else. Ordinary ones stay as they are.
static QString fileOf(const QString& chatId) {
    // The percent sign goes first, or those that the next steps put in would be escaped again. The
    // id "a/b" gives chat_a%2Fb.json and the id "a%2Fb" gives chat_a%252Fb.json, so the two do not
    // meet in one file.
    QString name = chatId;
    name.replace(u'%', QLatin1String("%25"))
        .replace(u'/', QLatin1String("%2F"))
        .replace(QChar(0), QLatin1String("%00"));
    // LoadAll() finds the files by this beginning and ending. The beginning also keeps every
    // chat's file apart from the sync file, whatever the id is.
    return QStringLiteral("chat_") + name + QStringLiteral(".json");
}

// Writes the complete record in place of what the file had; there is no appending. A write that
// fails throws, which the saving methods leave to their callers.
template <class Record>
static void write(const QString& path, const Record& record) {
    const Json json =
        Json::parse(Serializer::SerializeUtf8(record, Serializer::Nulls::Written).toStdString());
    if (const auto written = host::writeFileAtomically(path, QByteArray::fromStdString(json.dump(4)));
        !written)
        throw ChatStorageError(written.error);
}

template <class Record>
static Record read(const QString& path) {
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) throw ChatStorageError(file.errorString());
    return Serializer::Deserialize<Record>(file.readAll());
}

// The flag is set last: when the folder cannot be made, the store still counts as closed and
// Init() may be called again.
void JsonStorageService::Init() {
    if (isInitialized) return;
    basePath = host::persistentFolder() + QStringLiteral("/chat_json");
    if (!QDir().mkpath(basePath))
        throw ChatStorageError(QStringLiteral("Cannot make the folder ") + basePath);
    LoadAll();
    // Goes one past the highest id in all chats, since they share one row of ids: with 3 and 7
    // stored the next is 8, with nothing stored it is 1.
    nextId = 1;
    for (const auto& [chatId, messages] : chatData)
        for (const ChatMessagePtr& message : messages)
            nextId = std::max(nextId, message->Id + 1);
    isInitialized = true;
    VelkLog::Log(QStringLiteral("[Storage][JSON] Initialized"));
}

void JsonStorageService::LoadAll() {
    if (const QString path = basePath + u'/' + SyncFile; QFile::exists(path)) {
        syncData.clear();
        // A sync file that cannot be read costs the sync times but not the chats: the failure is
        // logged and loading goes on. If the lists differ in length, the surplus is left out:
        // three keys and two values give two entries.
        try {
            const auto stored = read<SerializableDict>(path);
            for (qsizetype i = 0; i < std::min(stored.keys.size(), stored.values.size()); ++i)
                syncData[stored.keys[i]] = stored.values[i];
        } catch (const std::exception& error) {
            VelkLog::Warning(QStringLiteral("[Storage][JSON] Failed to load sync file: ") + error.what());
        }
    }
    for (const QString& name : QDir(basePath).entryList({QStringLiteral("chat_*.json")}, QDir::Files)) {
        // Each file has its own try, so that one that fails does not keep the others from loading.
        try {
            LoadChatFile(name);
        } catch (const std::exception& error) {
            VelkLog::Warning(QStringLiteral("[Storage][JSON] Failed to load file: ") + error.what());
        }
    }
}

void JsonStorageService::LoadChatFile(const QString& name) {
    auto stored = read<ChatMessageListWrapper>(basePath + u'/' + name);
    // Null entries have to go here, because Init() and the searches look into each record without
    // a check.
    stored.messages.removeAll(nullptr);
    if (stored.messages.isEmpty()) return;
    // The file that the chat is saved in knows it best
    const QString own = fileOf(stored.chatId);
    // The id inside the file decides which chat it is, not the file's name, so two files may claim
    // the same chat. A file with another name gives way if the chat is loaded already and its own
    // file exists. In the other order, the own file comes later and replaces what the first one
    // brought, provided that it holds messages.
    if (name != own && chatData.contains(stored.chatId) && QFile::exists(basePath + u'/' + own)) return;
    chatData[stored.chatId] = stored.messages;
}

// Saves before it clears: if a write throws, the store stays open with its data still in memory.
// This last save also catches what callers changed in shared records without saving it.
void JsonStorageService::Close() {
    if (!isInitialized) return;
    SaveAll();
    chatData.clear();
    syncData.clear();
    isInitialized = false;
    VelkLog::Log(QStringLiteral("[Storage][JSON] Closed"));
}

void JsonStorageService::SaveAll() {
    for (const auto& [chatId, messages] : chatData)
        SaveChatFile(chatId);
    SaveSyncFile();
}

// Writes the whole chat, however small the change. A chat that is unknown or has no messages gets
// a file with an empty list, which LoadChatFile() passes over at the next start.
void JsonStorageService::SaveChatFile(const QString& chatId) const {
    const auto chat = chatData.find(chatId);
    write(basePath + u'/' + fileOf(chatId),
          ChatMessageListWrapper{
              .chatId = chatId, .messages = chat == chatData.end() ? QList<ChatMessagePtr>() : chat->second});
}

void JsonStorageService::SaveSyncFile() const {
    SerializableDict stored;
    for (const auto& [chatId, timestamp] : syncData) {
        stored.keys.append(chatId);
        stored.values.append(timestamp);
    }
    write(basePath + u'/' + SyncFile, stored);
}

// Changes the memory only; SaveMessages() writes the files afterwards. The list takes the caller's
// record itself, and a new id is written into that record. When a message brings its own id, the
// next free one moves only if it has to: from 5, a message with id 9 moves it to 10, and one with
// id 3 leaves it at 5.
void JsonStorageService::put(const ChatMessagePtr& message) {
    QList<ChatMessagePtr>& chat = chatData[message->ChatId];
    if (message->Id) {
        const auto known = std::find_if(
            chat.begin(), chat.end(), [&](const ChatMessagePtr& other) { return other->Id == message->Id; });
        if (known != chat.end()) {
            *known = message;
            return;
        }
        // No later message may get the same id
        nextId = std::max(nextId, message->Id + 1);
    } else {
        message->Id = nextId++;
    }
    chat.append(message);
}

void JsonStorageService::SaveMessages(const QList<ChatMessagePtr>& messages) {
    // Collects the chats first, so that each file is written once: five messages for two chats
    // make two writes.
    QSet<QString> changed;
    for (const ChatMessagePtr& message : messages) {
        put(message);
        changed.insert(message->ChatId);
    }
    for (const QString& chatId : std::as_const(changed))
        SaveChatFile(chatId);
}

//! Newest first; those of the same time as they are stored.
static QList<ChatMessagePtr> newestFirst(QList<ChatMessagePtr> messages) {
    std::stable_sort(messages.begin(), messages.end(), [](const ChatMessagePtr& a, const ChatMessagePtr& b) {
        return a->Timestamp > b->Timestamp;
    });
    return messages;
}

QList<ChatMessagePtr> JsonStorageService::GetMessages(const QString& chatId, int limit,
                                                      qint64 beforeTimestamp) const {
    const auto chat = chatData.find(chatId);
    if (chat == chatData.end()) return {};
    QList<ChatMessagePtr> messages = chat->second;
    if (beforeTimestamp > 0)
        messages.removeIf(
            [&](const ChatMessagePtr& message) { return message->Timestamp >= beforeTimestamp; });
    // With times 10, 20, 30 and 40, a limit of 2 and a bound of 40, the list is 30, 20, 10 after
    // sorting, 30, 20 after the cut, and 20, 30 once reversed. A limit below 0 is raised to 0, as
    // mid() would take it for no limit.
    messages = newestFirst(messages).mid(0, std::max(limit, 0));
    std::reverse(messages.begin(), messages.end());
    return messages;
}

ChatMessagePtr JsonStorageService::FindMessage(int messageId) const {
    for (const auto& [chatId, messages] : chatData)
        for (const ChatMessagePtr& message : messages)
            if (message->Id == messageId) return message;
    return nullptr;
}

bool JsonStorageService::UpdateMessageStatus(int messageId, const QString& newStatus) {
    const ChatMessagePtr message = FindMessage(messageId);
    if (!message) return false;
    // FindMessage() gives the stored record and no copy, so this changes the chat in memory, and
    // only the file is left to write.
    message->Status = newStatus;
    SaveChatFile(message->ChatId);
    return true;
}

qint64 JsonStorageService::GetLastTimestamp(const QString& chatId) const {
    const QList<ChatMessagePtr> newest = GetMessages(chatId, 1);
    return newest.isEmpty() ? 0 : newest[0]->Timestamp;
}

void JsonStorageService::UpdateSyncTimestamp(const QString& chatId, qint64 timestamp) {
    syncData[chatId] = timestamp;
    SaveSyncFile();
}

void JsonStorageService::DeleteOldMessages(const QString& chatId, int keepCount) {
    const auto chat = chatData.find(chatId);
    if (chat == chatData.end() || keepCount >= chat->second.size()) return;
    // Counted before the list is cut. Of eight messages, a keepCount of 3 removes five, and one of
    // 0 or less removes all eight.
    const qsizetype removed = chat->second.size() - std::max(keepCount, 0);
    // Leaves the chat stored with the newest first. Reading does not depend on the stored order,
    // as GetMessages() sorts each time.
    chat->second = newestFirst(chat->second).mid(0, std::max(keepCount, 0));
    SaveChatFile(chatId);
    VelkLog::Log(QStringLiteral("[Storage][JSON] Deleted %1 old messages from chat").arg(removed));
}

void JsonStorageService::ClearAll() {
    chatData.clear();
    syncData.clear();
    nextId = 1;
    std::filesystem::remove_all(basePath.toStdString()); // links go, what they lead to stays
    // The folder went with its files, and the store stays open, so the next save needs it back.
    if (!QDir().mkpath(basePath))
        throw ChatStorageError(QStringLiteral("Cannot make the folder ") + basePath);
    VelkLog::Log(QStringLiteral("[Storage][JSON] All data cleared"));
}

} // namespace chatsample

#include "JsonStorageService.moc"
