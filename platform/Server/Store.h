#pragma once

#include "Core/Records/Serializer.h"

#include <QTimer>

#include <functional>

namespace platform {

//! Keeps the state of all features in one file, so that they always fit together: each registers a record and
//! changes it freely. Without a folder everything lives in memory.
class Store {
public:
    explicit Store(const QString& folder);

    //! Fills `state`, which must live as long as the store, with what was kept under this name. False when
    //! there is nothing yet; the caller then sets up a new world.
    template <class T>
    bool keep(const QString& name, T& state) {
        m_sections.append({name, [&state] { return Serializer::SerializeUtf8(state); }});
        const auto saved = m_loaded.constFind(name);
        if (saved == m_loaded.constEnd()) return false;
        auto read = Serializer::TryDeserialize<T>(*saved);
        if (!read) {
            setAside(name);
            return false;
        }
        state = *std::move(read);
        return true;
    }

    //! Something may have changed: it is written soon, together with what changes meanwhile.
    void touch();
    //! Writes it now. To be called before the registered states end.
    void save();

private:
    void load();
    //! Keeps a copy of what can't be read before it is written over.
    void setAside(const QString& what);

    QString m_path; //!< empty: in memory only
    QMap<QString, QByteArray> m_loaded;
    QList<std::pair<QString, std::function<QByteArray()>>> m_sections;
    QTimer m_timer;
};

} // namespace platform
