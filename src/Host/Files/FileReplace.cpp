#include "Host/Files/FileReplace.h"

#include "Core/Records/GuidText.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QScopeGuard>

#include <cerrno>
#include <cstdio>

#include <fcntl.h>
#include <unistd.h>

namespace host {
namespace {

FileOutcome systemError(const char* what) {
    return {QStringLiteral("%1: %2").arg(QLatin1String(what), qt_error_string(errno))};
}

// A rename is safe on the device only when its folder is
FileOutcome flushFolderOf(const QString& path) {
    const int folder = ::open(QFile::encodeName(QFileInfo(path).path()).constData(), O_RDONLY | O_DIRECTORY);
    if (folder < 0) return systemError("open folder");
    // Some file systems have no such flush for folders, and nothing to gain from it
    const bool done = ::fsync(folder) == 0 || errno == EINVAL;
    const FileOutcome outcome = done ? FileOutcome() : systemError("flush folder");
    ::close(folder);
    return outcome;
}

//! It may have been deleted while the app runs.
void makeFolderOf(const QString& path) {
    const QString folder = QFileInfo(path).path();
    if (!QFileInfo::exists(folder) && QDir().mkpath(folder))
        QFile::setPermissions(folder, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
}

FileOutcome keepBackup(const QString& path, const QString& backupPath) {
    // A second name for the old file, so that it never leaves its place before the new one takes it
    const QString link = workingPath(backupPath);
    const QByteArray linkName = QFile::encodeName(link);
    if (::link(QFile::encodeName(path).constData(), linkName.constData()) != 0 && !QFile::copy(path, link))
        return {QStringLiteral("The old file could not be kept")};
    if (std::rename(linkName.constData(), QFile::encodeName(backupPath).constData()) != 0) {
        const FileOutcome outcome = systemError("rename");
        QFile::remove(link);
        return outcome;
    }
    // When both names already belonged to one file, renaming does nothing and the link stays
    QFile::remove(link);
    return {};
}

} // namespace

QString workingPath(const QString& finalPath, const QString& extension) {
    return finalPath + u'.' + newGuidText() + u'.' + extension;
}

FileOutcome flushToDevice(QFileDevice& file) {
    if (!file.flush()) return {file.errorString()};
    if (::fsync(file.handle()) != 0) return systemError("flush");
    return {};
}

FileOutcome replaceFile(const QString& temporaryPath, const QString& finalPath, const QString& backupPath) {
    if (!backupPath.isEmpty() && QFile::exists(finalPath)) {
        if (const FileOutcome kept = keepBackup(finalPath, backupPath); !kept) return kept;
    }
    if (std::rename(QFile::encodeName(temporaryPath).constData(), QFile::encodeName(finalPath).constData()) !=
        0)
        return systemError("rename");
    return flushFolderOf(finalPath);
}

FileOutcome writeFileAtomically(const QString& finalPath, const std::function<bool(QFileDevice&)>& write,
                                OldFile oldFile) {
    makeFolderOf(finalPath);
    QFile file(workingPath(finalPath));
    // Stored files are the user's own: nobody else on the machine gets to read them
    if (!file.open(QIODevice::WriteOnly | QIODevice::NewOnly,
                   QFileDevice::ReadOwner | QFileDevice::WriteOwner))
        return {file.errorString()};
    // After the replacement there is nothing left to remove. By name: an open file whose last flush fails, as
    // on a full disk, would not remove itself
    const auto cleanUp = qScopeGuard([&] {
        file.close();
        QFile::remove(file.fileName());
    });
    if (!write(file))
        return {file.error() == QFileDevice::NoError ? QStringLiteral("The content could not be written")
                                                     : file.errorString()};
    if (const FileOutcome flushed = flushToDevice(file); !flushed) return flushed;
    file.close();
    return replaceFile(file.fileName(), finalPath,
                       oldFile == OldFile::KeptAsBackup ? finalPath + QStringLiteral(".bak") : QString());
}

FileOutcome writeFileAtomically(const QString& finalPath, const QByteArray& content, OldFile oldFile) {
    return writeFileAtomically(
        finalPath, [&](QFileDevice& file) { return file.write(content) == content.size(); }, oldFile);
}

void removeLeftovers(const QString& finalPath) {
    const QFileInfo kept(finalPath);
    const QDateTime anHourAgo = QDateTime::currentDateTimeUtc().addSecs(-3600);
    for (const QFileInfo& file : kept.dir().entryInfoList({kept.fileName() + ".*.tmp"}, QDir::Files))
        if (file.lastModified() < anHourAgo) QFile::remove(file.filePath());
}

QDateTime fileModified(const QString& path) { return QFileInfo(path).lastModified().toUTC(); }

QDateTime fileCreated(const QString& path) {
    const QDateTime created = QFileInfo(path).birthTime();
    return created.isValid() ? created.toUTC() : fileModified(path);
}

} // namespace host
