#pragma once

#include "Core/Records/Serializer.h"
#include "platform/Server/Fingerprint.h"

#include <QThreadPool>
#include <QTimer>

#include <atomic>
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
        add({.name = name,
             .fingerprint = [&state] { return Fingerprint::of(state); },
             .write = [&state] { return Serializer::SerializeUtf8(state); }});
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

    //! Something may have changed: it is written soon, together with what changes meanwhile, without holding
    //! up the server.
    void touch();
    //! Returns when it is written. To be called before the registered states end.
    void save();
    //! Writes nothing any more.
    void leave() {
        m_timer.stop();
        m_worker.waitForDone();
        m_path.clear();
    }

private:
    struct Section {
        QString name;
        std::function<size_t()> fingerprint;
        std::function<QByteArray()> write;
        size_t writtenFingerprint = 0;
        QByteArray text; //!< as it was last written; empty before that
    };

    void add(Section section);
    void load();
    //! Keeps a copy of what can't be read before it is written over.
    void setAside(const QString& what);
    //! Takes all of the state as it is at this moment and leaves the file to the worker.
    void beginSave();
    void writeFile(const QList<Section>& sections);

    QString m_path; //!< empty: in memory only
    QMap<QString, QByteArray> m_loaded;
    QList<Section> m_sections;
    QTimer m_timer;
    std::atomic<bool> m_isWritten = false; //!< the file holds the texts of all sections
    QThreadPool m_worker;                  //!< of one thread; waited for at the end
};

} // namespace platform
