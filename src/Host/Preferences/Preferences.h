#pragma once

#include "Host/Tasks/RealTime.h"

#include <QString>

#include <map>
#include <mutex>
#include <variant>

namespace host {

//! A small store of integers and texts by key, in one file. Any thread may use it. Changes reach the file
//! soon after they are made, at once with save(), and at the latest when the application quits.
class Preferences {
public:
    //! The app's preferences. They lie outside the persistent folder and so survive its deletion.
    static Preferences& instance();

    explicit Preferences(QString path);
    ~Preferences();
    Q_DISABLE_COPY_MOVE(Preferences)

    bool has(const QString& key) const;
    //! The value, or `missing` if there is none or it is of the other kind.
    int getInt(const QString& key, int missing = 0) const;
    QString getText(const QString& key, const QString& missing = {}) const;

    void setInt(const QString& key, int value);
    void setText(const QString& key, const QString& value);
    void remove(const QString& key);
    void removeAll();

    //! Stores all changes and returns once they are safe on the device. A failure is logged; the old file
    //! stays whole then, and the next save, or the next minute, tries again.
    bool save();

private:
    using Value = std::variant<int, QString>;
    using Values = std::map<QString, Value>;

    void load();
    static bool read(const QString& path, Values& values);
    void set(const QString& key, Value value);
    void changed();

    const QString m_path;
    mutable std::mutex m_mutex;
    std::mutex m_saving; // taken first
    Values m_values;
    bool m_unsaved = false;
    RealTimer m_saveSoon;
};

} // namespace host
