#include "DevTools/ChatStorage/ChatStorageManager.h"

#include "DevTools/ChatStorage/JsonStorageService.h"
#include "DevTools/ChatStorage/SqliteStorageService.h"
#include "Host/Log/Log.h"
#include "Logging/VelkLog.h"

#include <limits>

using namespace chatsample;

QString chatsample::nameOf(StorageType type) {
    static const QStringList names = {"SQLite", "Json", "Binary"};
    return names.value(int(type), QString::number(int(type)));
}

ChatStorageManager::ChatStorageManager(QObject* parent) : SceneComponent(parent) {
    factories[StorageType::SQLite] = [] { return std::make_shared<SqliteStorageService>(); };
    factories[StorageType::Json] = [] { return std::make_shared<JsonStorageService>(); };
}

IChatStorageService* ChatStorageManager::Storage() const {
    if (activeService && activeService->IsInitialized()) return activeService.get();
    VelkLog::Error("[StorageManager] Storage is not initialized!");
    return nullptr;
}

void ChatStorageManager::InitService(StorageType type) {
    if (activeService) activeService->Close();
    const auto factory = factories.find(type);
    if (factory == factories.end()) {
        VelkLog::Error("[StorageManager] No factory registered for type: " + nameOf(type));
        return;
    }
    activeStorageType = type;
    activeService = factory->second();
    emit changed();
    activeService->Init();
    VelkLog::Log("[StorageManager] Active storage: " + activeService->StorageType());
}

void ChatStorageManager::SwitchStorage(StorageType newType) {
    if (newType == activeStorageType && activeService && activeService->IsInitialized()) {
        VelkLog::Log("[StorageManager] Already using " + nameOf(newType));
        return;
    }
    VelkLog::Log(
        QString("[StorageManager] Switching: %1 → %2").arg(nameOf(activeStorageType), nameOf(newType)));
    InitService(newType);
}

void ChatStorageManager::choose(int type) {
    try {
        SwitchStorage(StorageType(type));
    } catch (const std::exception& error) {
        VelkLog::Error("[StorageManager] " + QString::fromUtf8(error.what()));
    }
}

namespace {

//! The stores of one migration: the active one where it is of the kind, others for as long as it takes.
class Stores {
public:
    explicit Stores(std::shared_ptr<IChatStorageService> active) : m_active(std::move(active)) {}
    ~Stores() {
        // Only after an error
        try {
            closeAll();
        } catch (...) {
            host::logException(std::current_exception(), "[StorageManager] Close");
        }
    }
    IChatStorageService& open(const std::shared_ptr<IChatStorageService>& store) {
        if (store != m_active) m_opened.push_back(store);
        store->Init();
        return *store;
    }
    void closeAll() {
        while (!m_opened.empty()) {
            const auto store = m_opened.front();
            m_opened.erase(m_opened.begin());
            store->Close();
        }
    }

private:
    std::shared_ptr<IChatStorageService> m_active;
    std::vector<std::shared_ptr<IChatStorageService>> m_opened;
};

bool isSame(const ChatMessage& a, const ChatMessage& b) {
    return a.ChatId == b.ChatId && a.SenderId == b.SenderId && a.Timestamp == b.Timestamp;
}

} // namespace

void ChatStorageManager::MigrateData(StorageType from, StorageType to, const QStringList& chatIds) {
    if (!factories.contains(from) || !factories.contains(to)) {
        VelkLog::Error("[StorageManager] Invalid storage type for migration");
        return;
    }
    VelkLog::Log(QString("[StorageManager] Migrating: %1 → %2").arg(nameOf(from), nameOf(to)));
    // Two objects of one kind would write over each other's files
    const auto active = activeService && activeService->IsInitialized() ? activeService : nullptr;
    const auto storeOf = [&](StorageType type) {
        return active && type == activeStorageType ? active : factories.at(type)();
    };
    const auto sourceStore = storeOf(from), targetStore = from == to ? sourceStore : storeOf(to);
    Stores stores(active);
    IChatStorageService& source = stores.open(sourceStore);
    IChatStorageService& target = targetStore == sourceStore ? source : stores.open(targetStore);

    struct Chat {
        QString id;
        qsizetype count = 0;
        QList<ChatMessagePtr> copies;
    };
    QList<Chat> chats;
    QHash<int, ChatMessagePtr> kept;
    for (const QString& chatId : chatIds) {
        const QList<ChatMessagePtr> messages = source.GetMessages(chatId, std::numeric_limits<int>::max(), 0);
        Chat chat{.id = chatId, .count = messages.size()};
        QList<ChatMessagePtr> keeping;
        // What an earlier migration has left there under other ids
        QList<ChatMessagePtr> renumbered = target.GetMessages(chatId, std::numeric_limits<int>::max(), 0);
        renumbered.removeIf([&](const ChatMessagePtr& there) {
            const ChatMessagePtr here = source.FindMessage(there->Id);
            return here && isSame(*here, *there);
        });
        for (const ChatMessagePtr& message : messages) {
            // Of its own: the stores must not share a record
            auto copy = std::make_shared<ChatMessage>(*message);
            ChatMessagePtr there = kept.value(message->Id);
            if (!there) there = target.FindMessage(message->Id);
            const auto earlier = std::ranges::find_if(renumbered, [&](const ChatMessagePtr& other) {
                return isSame(*other, *message) && other->Content == message->Content;
            });
            if (earlier != renumbered.end() && !(there && isSame(*there, *message))) {
                copy->Id = (*earlier)->Id;
                renumbered.erase(earlier);
                keeping.append(copy);
            } else if (there && !isSame(*there, *message)) {
                copy->Id = 0;
                chat.copies.append(copy);
            } else {
                kept[copy->Id] = copy;
                keeping.append(copy);
            }
        }
        if (!keeping.isEmpty()) target.SaveMessages(keeping);
        chats.append(chat);
    }
    // New ids only now, when every message that keeps its own has it
    qsizetype total = 0;
    for (const Chat& chat : std::as_const(chats)) {
        if (!chat.copies.isEmpty()) target.SaveMessages(chat.copies);
        if (chat.count) VelkLog::Log(QString("[StorageManager] Migrated %1 messages").arg(chat.count));
        total += chat.count;
        if (const qint64 last = source.GetLastTimestamp(chat.id); last > 0)
            target.UpdateSyncTimestamp(chat.id, last);
    }
    stores.closeAll();
    VelkLog::Log(QString("[StorageManager] Migration complete! Total: %1 messages").arg(total));
}

void ChatStorageManager::onCreated() { InitService(activeStorageType); }

void ChatStorageManager::onPause(bool paused) {
    // The app may be ended any time from now on
    if (!paused || !dynamic_cast<JsonStorageService*>(activeService.get())) return;
    activeService->Close();
    activeService->Init();
}

void ChatStorageManager::onDestroyed() {
    if (activeService) activeService->Close();
}
