#pragma once

#include <QDateTime>
#include <QFileDevice>
#include <QString>

#include <functional>

namespace host {

//! Empty when all went well, otherwise what went wrong.
struct FileOutcome {
    QString error;
    explicit operator bool() const { return error.isEmpty(); }
};

enum class OldFile { Dropped, KeptAsBackup };

//! `finalPath`, a new identifier of 32 hexadecimal digits and `extension`, joined with dots: a name beside
//! the final file that no other write uses.
QString workingPath(const QString& finalPath, const QString& extension = QStringLiteral("tmp"));

//! Replaces the whole file: `write` fills a file beside it, which takes its place once it is safe on the
//! device. Whatever fails, also by an exception of `write`, leaves the old file as it was. The old file can
//! be kept as `<finalPath>.bak`. A folder that is missing is made. Not for two writers of one path at a time.
FileOutcome writeFileAtomically(const QString& finalPath, const std::function<bool(QFileDevice&)>& write,
                                OldFile oldFile = OldFile::Dropped);
FileOutcome writeFileAtomically(const QString& finalPath, const QByteArray& content,
                                OldFile oldFile = OldFile::Dropped);

//! Removes what such writes have left beside the file when their process was lost. Younger files than an hour
//! stay: somebody may still be writing them.
void removeLeftovers(const QString& finalPath);

//! The parts of it, for those who name their own files. Flushes an open file to the device.
FileOutcome flushToDevice(QFileDevice& file);
//! Puts `temporaryPath` in the place of `finalPath` in one step: at any moment there is one or the other.
//! With a `backupPath` the old file is found there afterwards.
FileOutcome replaceFile(const QString& temporaryPath, const QString& finalPath,
                        const QString& backupPath = {});

//! When the file was last written; invalid if there is none. In UTC.
QDateTime fileModified(const QString& path);
//! When the file was created or, where the file system does not know, last written. In UTC.
QDateTime fileCreated(const QString& path);

} // namespace host
