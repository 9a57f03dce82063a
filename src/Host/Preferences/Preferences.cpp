/*
 * Keeps the values in a map in memory and writes the whole map to disk as one JSON object. The
 * constructor reads the file, or its backup when the file is unusable. A change only marks the map
 * as unsaved and starts a timer, whose save() then writes all changes so far. One mutex guards the
 * map and the unsaved flag, a second one, taken first, lets one save run at a time.
 */
#include "Host/Preferences/Preferences.h"

#include "Host/Files/AppFolders.h"
#include "Host/Files/FileReplace.h"
#include "Host/Log/Log.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QFileInfo>

#include <nlohmann/json.hpp>

using namespace std::chrono_literals;

namespace host {

Preferences& Preferences::instance() {
    static auto* preferences = [] {
        auto* created = new Preferences(dataRoot() + QStringLiteral("/preferences.json"));
        // Also when a static object still changes one at the very end: hence never destroyed
        if (qApp)
            QObject::connect(qApp, &QCoreApplication::aboutToQuit, qApp, [created] { created->save(); });
        return created;
    }();
    return *preferences;
}

Preferences::Preferences(QString path) : m_path(std::move(path)) { load(); }

// Changes still waiting for the timer are written here; with nothing unsaved, save() returns
// without touching the file.
Preferences::~Preferences() {
    m_saveSoon.reset();
    save();
}

bool Preferences::read(const QString& path, Values& values) {
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) return false;
    const QByteArray text = file.readAll();
    // The last argument turns exceptions off: broken or empty text gives a discarded value, which
    // is no object and so fails the next check.
    const auto json = nlohmann::json::parse(text.begin(), text.end(), nullptr, false);
    if (!json.is_object()) return false;
    for (const auto& [key, value] : json.items()) {
        const QString name = QString::fromStdString(key);
        // Values of other kinds, such as 1.5 or true, are passed over and don't enter the map.
        if (value.is_number_integer())
            values.insert_or_assign(name, value.get<int>());
        else if (value.is_string())
            values.insert_or_assign(name, QString::fromStdString(value.get_ref<const std::string&>()));
    }
    return true;
}

void Preferences::load() {
    removeLeftovers(m_path);
    if (read(m_path, m_values)) return;
    if (QFileInfo::exists(m_path)) {
        // Set aside, so that the next save does not destroy what may be rescued
        const QString damaged = m_path + QStringLiteral(".damaged");
        // QFile::rename does not overwrite, so an older damaged file has to go first.
        QFile::remove(damaged);
        QFile::rename(m_path, damaged);
        log(LogKind::Error, QStringLiteral("The preferences could not be read"));
    }
    // Values from the backup count as unsaved, so that the save below writes the main file anew.
    // Without a backup the flag stays false and that save writes nothing.
    m_unsaved = read(m_path + QStringLiteral(".bak"), m_values);
    if (m_unsaved) log(LogKind::Error, QStringLiteral("The preferences of the last save but one are used"));
    save(); // the next start looks for the file again
}

bool Preferences::has(const QString& key) const {
    const std::lock_guard lock(m_mutex);
    return m_values.contains(key);
}

int Preferences::getInt(const QString& key, int missing) const {
    const std::lock_guard lock(m_mutex);
    const auto found = m_values.find(key);
    const int* value = found == m_values.end() ? nullptr : std::get_if<int>(&found->second);
    return value ? *value : missing;
}

QString Preferences::getText(const QString& key, const QString& missing) const {
    const std::lock_guard lock(m_mutex);
    const auto found = m_values.find(key);
    const QString* value = found == m_values.end() ? nullptr : std::get_if<QString>(&found->second);
    return value ? *value : missing;
}

void Preferences::set(const QString& key, Value value) {
    const std::lock_guard lock(m_mutex);
    const auto found = m_values.find(key);
    // Setting the same value again causes no write. The kind counts too: replacing the number 5 by
    // the text "5" is a change.
    if (found != m_values.end() && found->second == value) return;
    m_values.insert_or_assign(key, std::move(value));
    changed();
}

void Preferences::setInt(const QString& key, int value) { set(key, value); }
void Preferences::setText(const QString& key, const QString& value) { set(key, value); }

void Preferences::remove(const QString& key) {
    const std::lock_guard lock(m_mutex);
    if (m_values.erase(key)) changed();
}

void Preferences::removeAll() {
    const std::lock_guard lock(m_mutex);
    if (m_values.empty()) return;
    m_values.clear();
    changed();
}

// Needs m_mutex held by the caller. Only the first change starts the timer and later ones don't
// push it back: changes at 0, 0.4 and 0.9 seconds are all written at 1 second.
void Preferences::changed() {
    // One write for the changes of a second
    if (!std::exchange(m_unsaved, true)) m_saveSoon = RealTime::after(1s, [this] { save(); });
}

bool Preferences::save() {
    // Held until the file is written, so that an older snapshot can't land on top of a newer one.
    const std::lock_guard oneAtATime(m_saving);
    nlohmann::json json = nlohmann::json::object();
    {
        // Held only while the map is copied: readers and setters don't wait for the disk.
        const std::lock_guard lock(m_mutex);
        if (!m_unsaved) return true;
        for (const auto& [key, value] : m_values)
            std::visit(
                [&, name = key.toStdString()](const auto& held) {
                    if constexpr (std::is_same_v<std::decay_t<decltype(held)>, int>)
                        json[name] = held;
                    else
                        json[name] = held.toStdString();
                },
                value);
        // Cleared before the write and under the lock, so that a change made during the write sets
        // it again and gets a save of its own.
        m_unsaved = false;
        m_saveSoon.reset();
    }
    QDir().mkpath(QFileInfo(m_path).path());
    const FileOutcome outcome = writeFileAtomically(
        m_path, QByteArray::fromStdString(json.dump(1, ' ', false, nlohmann::json::error_handler_t::replace)),
        OldFile::KeptAsBackup);
    if (outcome) return true;
    log(LogKind::Error, QStringLiteral("The preferences could not be saved: %1").arg(outcome.error));
    const std::lock_guard lock(m_mutex);
    // The snapshot did not reach the file, so the map counts as unsaved again. The timer set here
    // replaces one that a change during the write may have started.
    m_unsaved = true;
    m_saveSoon = RealTime::after(1min, [this] { save(); });
    return false;
}

} // namespace host
