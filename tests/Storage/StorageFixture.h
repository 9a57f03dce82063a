#pragma once

#include "Host/Log/Log.h"
#include "QtPrinters.h"
#include "Storage/FileManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QCoro/QCoroTask>
#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include <mutex>

//! A file manager in a folder of its own, and what it logs.
class StorageTest : public testing::Test {
protected:
    QTemporaryDir folder;
    QString deviceIdentity = "device-1";
    FileManager files{folder.path(), [this] { return deviceIdentity; }};

    static QByteArray contentOf(const QString& path) {
        QFile file(path);
        return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    }
    static void write(const QString& path, const QByteArray& content) {
        QDir().mkpath(QFileInfo(path).path());
        QFile file(path);
        ASSERT_TRUE(file.open(QIODevice::WriteOnly) && file.write(content) == content.size());
    }
    QStringList filesThere() const { return QDir(folder.path()).entryList(QDir::Files | QDir::Hidden); }

    //! The errors and warnings since the last call.
    QStringList takeLog() {
        const std::lock_guard guard(m_mutex);
        return std::exchange(m_log, {});
    }

private:
    std::mutex m_mutex;
    QStringList m_log;
    host::LogSubscription m_subscription = host::onLog([this](const host::LogEntry& entry) {
        // Other libraries have their own say
        if (entry.kind == host::LogKind::Log || !entry.text.contains("</color>")) return;
        const std::lock_guard guard(m_mutex);
        m_log.append(entry.text);
    });
};

inline std::shared_ptr<User> userNamed(const QString& name) {
    auto user = std::make_shared<User>();
    user->Id = 7;
    user->Name = name;
    return user;
}
