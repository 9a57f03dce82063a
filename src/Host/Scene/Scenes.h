#pragma once

#include "Host/Scene/SceneComponent.h"

#include <QHash>
#include <QObject>
#include <QUrl>

#include <memory>
#include <vector>

class QQmlComponent;
class QQmlEngine;

namespace host {

//! For items that only hold others: points count as beside them, though not as beside what they hold.
void coversNothing(QQuickItem* item);

enum class LoadMode { Single, Additive };

//! Tells how far an asynchronous load is.
class SceneLoad {
public:
    bool isDone() const { return m_done; }
    //! False, once done, when there is no such scene.
    bool succeeded() const { return m_succeeded; }

private:
    friend class Scenes;
    QString m_name;
    LoadMode m_mode = LoadMode::Additive;
    std::unique_ptr<QQmlComponent> m_source;
    int m_step = 0;
    bool m_done = false, m_succeeded = false;
};

//! The loaded scenes: one base scene at position 0, which stays the active one, and at most one on top.
//! Scenes are found by name in a registry; no name ever becomes a path.
class Scenes : public QObject {
    Q_OBJECT

public:
    //! `stage` is the item that shows the scenes; they take its size.
    Scenes(QQmlEngine& engine, QQuickItem* stage);
    ~Scenes() override;
    static Scenes* instance();

    //! The first registered scene is the base.
    void add(const QString& name, const QUrl& source);
    bool isKnown(const QString& name) const { return m_sources.contains(name); }
    QStringList names() const { return m_names; }

    //! Loads at once. False, with an error in the log, for an unknown name or when a scene is on top.
    bool load(const QString& name, LoadMode mode = LoadMode::Additive);
    //! One step a frame.
    std::shared_ptr<SceneLoad> loadAsync(const QString& name, LoadMode mode = LoadMode::Additive);
    //! Hides the last loaded scene, ends all of its work and returns. With only the base loaded: nothing.
    void unloadLast();

    int count() const { return int(m_loaded.size()); }
    QString nameAt(int index) const;
    SceneObject* rootAt(int index) const;
    SceneObject* root(const QString& name) const;
    //! The base scene's name whatever lies on top of it.
    QString activeName() const { return nameAt(0); }
    //! Moves an object to the root of another loaded scene; it keeps its place on screen.
    void moveTo(SceneObject* object, int index);
    //! Holds what survived the scene it came from.
    SceneObject* persistentRoot() const { return m_persistent; }

    //! Components of a type in all loaded scenes and among the persistent objects.
    template <class T>
    std::vector<T*> findAll(bool inactiveToo = false) const {
        std::vector<T*> found;
        for (SceneObject* root : roots()) {
            const auto here = root->componentsInChildren<T>(inactiveToo);
            found.insert(found.end(), here.begin(), here.end());
        }
        return found;
    }
    template <class T>
    T* find(bool inactiveToo = false) const {
        const auto found = findAll<T>(inactiveToo);
        return found.empty() ? nullptr : found.front();
    }

signals:
    void loading(const QString& name, host::LoadMode mode);
    void loaded(const QString& name, host::LoadMode mode);
    void unloaded(const QString& name);

private:
    struct Loaded {
        QString name;
        QPointer<SceneObject> root;
    };
    bool canLoad(const QString& name, LoadMode mode) const;
    bool show(const QString& name, LoadMode mode, QQmlComponent& source);
    void unload(size_t index);
    void advance(SceneLoad& load);
    std::vector<SceneObject*> roots() const;

    QQmlEngine& m_engine;
    QPointer<QQuickItem> m_stage;
    QPointer<SceneObject> m_persistent;
    QStringList m_names;
    QHash<QString, QUrl> m_sources;
    std::vector<Loaded> m_loaded;
    std::vector<std::shared_ptr<SceneLoad>> m_pending;
};

} // namespace host
