/*
 * Runs the SQLite and the Json chat store through the same steps and expects the same answers. The
 * tests reach a store through ChatStorageManager, which has one active at a time, and close and
 * reopen it to see what was really kept. Others look at the files of the Json store directly,
 * damage them, or migrate chats between the stores and back. Each test starts with an empty
 * folder.
 */
#include "DevTools/ChatStorage/ChatServiceTester.h"
#include "DevTools/ChatStorage/JsonStorageService.h"
#include "DevTools/ChatStorage/SqliteStorageService.h"
#include "Host/Files/AppFolders.h"
#include "Host/HostFixture.h"

#include <QDir>
#include <QFile>

using namespace chatsample;

// With an id of 0 the store assigns one on saving and puts it into this same object. SenderName is
// left null on purpose, as one test checks that it stays so.
static ChatMessagePtr message(const QString& chat, const QString& content, qint64 timestamp, int id = 0) {
    return std::make_shared<ChatMessage>(ChatMessage{
        .Id = id, .ChatId = chat, .SenderId = "sara", .Content = content, .Timestamp = timestamp});
}

static QStringList contents(const QList<ChatMessagePtr>& messages) {
    QStringList list;
    for (const ChatMessagePtr& each : messages)
        list << each->Content;
    return list;
}

// Files come sorted by name, so the list can be compared whole.
static QStringList chatFiles() {
    return QDir(host::persistentFolder() + "/chat_json").entryList(QDir::Files);
}

class ChatStorageTest : public HostTest {
protected:
    // gtest builds a new fixture for each test, so this clears what the test before it stored.
    ChatStorageTest() { QDir(host::persistentFolder()).removeRecursively(); }

    ChatStorageManager& manager() {
        // Added on first use and then shared by the whole test.
        if (!m_manager) m_manager = scenes.rootAt(0)->add<ChatStorageManager>();
        return *m_manager;
    }
    IChatStorageService& storage(StorageType type) {
        // Asking for a store also makes it the active one, which matters where a test depends on
        // the active type.
        manager().SwitchStorage(type);
        return *manager().Storage();
    }

private:
    ChatStorageManager* m_manager = nullptr;
};

TEST_F(ChatStorageTest, TheSelfTestPassesOnBothStores) {
    auto* tester = new ChatServiceTester;
    tester->storageManager = &manager();
    const std::unique_ptr<ChatServiceTester> owner(tester);
    tester->run();
    // Counts the checks on both stores together. DeveloperPagesTest expects the same number on
    // screen, so both change when a check is added.
    EXPECT_EQ(tester->passCount, 54);
    EXPECT_EQ(tester->failCount, 0);
    // Each kept what its last test left
    for (const StorageType type : {StorageType::SQLite, StorageType::Json})
        EXPECT_EQ(storage(type).GetMessages("chat_perf", 1000).size(), 500) << nameOf(type).toStdString();
    // The chat's id is chat_perf and the store puts chat_ before it. No other chat of the
    // self-test may leave a file.
    EXPECT_EQ(chatFiles(), (QStringList{"_sync.json", "chat_chat_perf.json"}));
}

TEST_F(ChatStorageTest, StoresAgreeAndKeepTheirMessages) {
    for (const StorageType type : {StorageType::SQLite, StorageType::Json}) {
        SCOPED_TRACE(nameOf(type).toStdString());
        IChatStorageService& store = storage(type);
        store.SaveMessage(message("a", "seventh", 5000, 7));
        const auto next = message("a", "next", 6000);
        store.SaveMessage(next);
        // Assigned ids go on above the highest one in use, even if that was given from outside.
        EXPECT_GT(next->Id, 7);
        // Saving under a known id replaces the message; the list below still has two.
        store.SaveMessage(message("a", "seventh again", 5000, 7));
        EXPECT_EQ(contents(store.GetMessages("a")), (QStringList{"seventh again", "next"}));
        // The time limit is exclusive: the message at 6000 is left out and the one at 5000 stays.
        EXPECT_EQ(contents(store.GetMessages("a", 30, 6000)), QStringList{"seventh again"});
        EXPECT_TRUE(store.GetMessages("a", 0).isEmpty());
        // SQLite takes a negative LIMIT as no limit at all, so this case needs care of its own
        // there.
        EXPECT_TRUE(store.GetMessages("a", -1).isEmpty());
        EXPECT_TRUE(store.UpdateMessageStatus(7, "read"));
        // Reopening makes the store read back what it has written.
        store.Close();
        store.Init();
        const auto kept = store.GetMessages("a");
        ASSERT_EQ(kept.size(), 2);
        EXPECT_EQ(kept[0]->Status, "read");
        // A missing name must come back as null and not as an empty text.
        EXPECT_TRUE(kept[0]->SenderName.isNull());
        store.DeleteOldMessages("a", -1);
        EXPECT_TRUE(store.GetMessages("a").isEmpty());
    }
}

TEST_F(ChatStorageTest, AnIdThatIsAPathStaysInTheFolder) {
    IChatStorageService& store = storage(StorageType::Json);
    // The first id would climb out of the folder if used as it is. The next two test the escaping:
    // if "100%" were written as "100%25" and "100%25" left unchanged, both chats would share a
    // file. The last shows that other characters stay readable.
    const QStringList ids = {"../../outside", "100%", "100%25", "گپ: شب"};
    for (const QString& id : ids)
        store.SaveMessage(message(id, id, 1));
    EXPECT_FALSE(QFile::exists(host::persistentFolder() + "/../outside.json"));
    EXPECT_TRUE(chatFiles().contains("chat_گپ: شب.json"));
    // Four files for four ids, so no two of them met in one.
    EXPECT_EQ(chatFiles().size(), 4);
    store.Close();
    store.Init();
    // After reopening, each file name must lead back to exactly its id.
    for (const QString& id : ids)
        EXPECT_EQ(contents(store.GetMessages(id)), QStringList{id});
}

TEST_F(ChatStorageTest, ADamagedFileCostsOnlyItsOwnChat) {
    IChatStorageService& store = storage(StorageType::Json);
    store.SaveMessage(message("a", "one", 1));
    store.SaveMessage(message("b", "two", 1));
    store.Close();
    for (const char* name : {"/chat_json/_sync.json", "/chat_json/chat_a.json"}) {
        QFile file(host::persistentFolder() + name);
        // WriteOnly empties the file first. It is closed at the end of each pass, so the damage is
        // on disk before Init reads it.
        ASSERT_TRUE(file.open(QIODevice::WriteOnly) && file.write("{oops") > 0);
    }
    store.Init();
    EXPECT_TRUE(store.GetMessages("a").isEmpty());
    EXPECT_EQ(contents(store.GetMessages("b")), QStringList{"two"});
}

// Whichever store is the active one, and though ids mean other messages there
TEST_F(ChatStorageTest, AMigrationCostsNoMessageAnywhere) {
    for (const StorageType active : {StorageType::SQLite, StorageType::Json}) {
        SCOPED_TRACE(nameOf(active).toStdString());
        IChatStorageService& target = storage(StorageType::Json);
        target.ClearAll();
        // Takes the id 1, which "first" has in the source. There "first" needs a new id, while 2
        // and 3 are free and must be kept.
        target.SaveMessage(message("theirs", "already here", 10, 1));
        IChatStorageService& source = storage(StorageType::SQLite);
        source.ClearAll();
        source.SaveMessages(
            {message("a", "first", 1000, 1), message("a", "second", 5000, 2), message("b", "third", 7, 3)});
        manager().SwitchStorage(active);
        // The second run must recognize what the first has copied, or the chats would hold
        // everything twice. "nobody" has no messages and must not stop the chats after it.
        for (int repetition = 0; repetition < 2; ++repetition)
            manager().MigrateData(StorageType::SQLite, StorageType::Json, {"a", "nobody", "b"});
        ASSERT_TRUE(manager().Storage());

        // The second round asks again after the manager has switched to the other store and back.
        for (int round = 0; round < 2; ++round) {
            IChatStorageService& json = storage(StorageType::Json);
            EXPECT_EQ(contents(json.GetMessages("theirs")), QStringList{"already here"});
            EXPECT_EQ(contents(json.GetMessages("a")), (QStringList{"first", "second"}));
            ASSERT_TRUE(json.FindMessage(2) && json.FindMessage(3));
            EXPECT_EQ(json.FindMessage(2)->Content, "second");
            EXPECT_EQ(json.FindMessage(3)->Content, "third");
            EXPECT_EQ(storage(StorageType::SQLite).FindMessage(1)->Content, "first");
        }
        // On the way back "first" carries another id than in SQLite, and still must not be added a
        // second time.
        manager().MigrateData(StorageType::Json, StorageType::SQLite, {"a"});
        EXPECT_EQ(contents(storage(StorageType::SQLite).GetMessages("a")), (QStringList{"first", "second"}));
    }
    // There is no store for this type, so the manager ends up with none.
    manager().SwitchStorage(StorageType::Binary);
    EXPECT_FALSE(manager().Storage());
}
