#include "Host/Files/AppFolders.h"

#include <QDir>
#include <QFileInfo>
#include <QStandardPaths>

#include <mutex>

namespace host {
namespace {

struct Root {
    std::mutex mutex;
    QString path;
    QString packaged = QStringLiteral(":/assets");
};

Root& root() {
    static Root root;
    return root;
}

QString defaultRoot() {
    const QString chosen = qEnvironmentVariable("VELK_DATA_DIR");
    return chosen.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::AppDataLocation) : chosen;
}

// QDir leaves no separator at the end, except on the root folder
QString cleaned(const QString& path) { return QDir::cleanPath(QDir(path).absolutePath()); }

} // namespace

QString dataRoot() {
    const std::lock_guard lock(root().mutex);
    if (root().path.isEmpty()) root().path = cleaned(defaultRoot());
    return root().path;
}

void setDataRoot(const QString& path) {
    const std::lock_guard lock(root().mutex);
    root().path = cleaned(path);
}

QString persistentFolder() {
    const QString path = dataRoot() + QStringLiteral("/files");
    QDir().mkpath(path);
    return path;
}

QString packagedFolder() {
    const std::lock_guard lock(root().mutex);
    return root().packaged;
}

void setPackagedFolder(const QString& path) {
    const std::lock_guard lock(root().mutex);
    root().packaged = QDir::cleanPath(path);
}

QString packagedFile(const QString& name) {
    const QString folder = packagedFolder() + u'/';
    const QString path = QDir::cleanPath(folder + QString(name).replace(u'\\', u'/'));
    if (!path.startsWith(folder)) return {};
    const QFileInfo file(path);
    if (file.isFile()) return path;
    for (const QFileInfo& other : file.dir().entryInfoList(QDir::Files, QDir::Name))
        if (other.completeBaseName() == file.fileName()) return file.path() + u'/' + other.fileName();
    return {};
}

QUrl packagedUrl(const QString& name) {
    const QString path = packagedFile(name);
    if (!path.startsWith(u':')) return path.isEmpty() ? QUrl() : QUrl::fromLocalFile(path);
    QUrl url;
    url.setScheme(QStringLiteral("qrc"));
    url.setPath(path.mid(1));
    return url;
}

} // namespace host
