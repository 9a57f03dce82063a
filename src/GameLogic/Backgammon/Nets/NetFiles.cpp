#include "NetFiles.h"

#include "NetErrors.h"

#include <QCoreApplication>
#include <QFile>
#include <QFileInfo>

namespace gamelogic {

NetFolders& NetFolders::current() {
    static NetFolders folders;
    return folders;
}

std::string programFolder() {
    // Programs without a Qt application, such as the trainer, are asked for through the system
    if (QCoreApplication::instance()) return QCoreApplication::applicationDirPath().toStdString();
    return QFileInfo(QFileInfo("/proc/self/exe").symLinkTarget()).path().toStdString();
}

bool isFile(const std::string& path) { return QFileInfo(QString::fromStdString(path)).isFile(); }

QByteArray readWholeFile(const std::string& path) {
    QFile file(QString::fromStdString(path));
    if (!file.open(QIODevice::ReadOnly))
        throw FileNotFoundError("Could not read " + path + ": " + file.errorString().toStdString(), path);
    return file.readAll();
}

} // namespace gamelogic
