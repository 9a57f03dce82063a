#pragma once

#include "DevTools/ChatStorage/ChatStorageManager.h"

//! Runs the same tests on both stores and tells in the log what failed. Whatever they held is gone then.
class ChatServiceTester : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ChatStorageManager* storageManager MEMBER storageManager)
    Q_PROPERTY(bool runOnStart MEMBER runOnStart)
    Q_PROPERTY(bool testSQLite MEMBER testSQLite)
    Q_PROPERTY(bool testJSON MEMBER testJSON)
    Q_PROPERTY(int passCount MEMBER passCount NOTIFY ended)
    Q_PROPERTY(int failCount MEMBER failCount NOTIFY ended)

public:
    using SceneComponent::SceneComponent;
    Q_INVOKABLE void run();

    ChatStorageManager* storageManager = nullptr;
    bool runOnStart = true, testSQLite = true, testJSON = true;
    int passCount = 0, failCount = 0; //!< over all runs

signals:
    void ended();

protected:
    void onStarted() override;

private:
    using Storage = chatsample::IChatStorageService;
    using StorageType = chatsample::StorageType;

    void RunAllTests(StorageType type);
    void Test_SaveAndRead(Storage& storage, const QString& prefix);
    void Test_Pagination(Storage& storage, const QString& prefix);
    void Test_UpdateStatus(Storage& storage, const QString& prefix);
    void Test_SyncTimestamp(Storage& storage, const QString& prefix);
    void Test_DeleteOld(Storage& storage, const QString& prefix);
    void Test_ClearAll(Storage& storage, const QString& prefix);
    void Test_Performance(Storage& storage, const QString& prefix);
    void Assert(bool condition, const QString& message);
};
