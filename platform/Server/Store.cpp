#include "platform/Server/Store.h"

#include "Core/Records/Json.h"

#include <QDebug>
#include <QDir>
#include <QSaveFile>

using namespace Qt::StringLiterals;

namespace platform {

static constexpr int SaveDelayMs = 1000;

Store::Store(const QString& folder) {
    m_timer.setSingleShot(true);
    m_timer.setInterval(SaveDelayMs);
    QObject::connect(&m_timer, &QTimer::timeout, &m_timer, [this] { save(); });
    if (folder.isEmpty()) return;
    QDir().mkpath(folder);
    m_path = QDir(folder).filePath(u"platform.json"_s);
    load();
}

void Store::load() {
    QFile file(m_path);
    if (!file.open(QIODevice::ReadOnly)) return;
    const auto all = Serializer::TryDeserialize<QMap<QString, Json>>(file.readAll());
    if (!all) return setAside(u"everything"_s);
    for (auto section = all->cbegin(); section != all->cend(); ++section)
        m_loaded[section.key()] = QByteArray::fromStdString(section->dump());
}

void Store::setAside(const QString& what) {
    const QString copy = m_path + u".damaged"_s;
    QFile::remove(copy);
    QFile::copy(m_path, copy);
    qWarning().noquote() << "The stored state can't be read:" << what << "begins anew; a copy was set aside";
}

void Store::touch() {
    if (!m_path.isEmpty() && !m_timer.isActive()) m_timer.start();
}

void Store::save() {
    m_timer.stop();
    if (m_path.isEmpty()) return;
    QByteArray text = "{";
    for (const auto& [name, write] : m_sections) {
        if (text.size() > 1) text += ",\n";
        text += '"' + name.toUtf8() + "\":" + write();
    }
    text += "}\n";

    QSaveFile file(m_path);
    // It holds addresses and device ids of users
    if (!file.open(QIODevice::WriteOnly) || !file.setPermissions(QFile::ReadOwner | QFile::WriteOwner) ||
        file.write(text) != text.size() || !file.commit())
        qWarning() << "Can't save the state:" << file.errorString();
}

} // namespace platform
