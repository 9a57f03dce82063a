#pragma once

#include <QPointer>
#include <QQuickItem>
#include <QVariantMap>

#include <type_traits>
#include <vector>

class QQmlComponent;

namespace host {

class SceneComponent;

//! An object of a scene: a rectangle of its own on screen with an own activity.
//!
//! It is *effectively active* when it and all scene objects around it are active, up to the root of a
//! loaded scene. The host computes that top-down and sets `visible` from it: never write or listen to
//! `visible` in logic. Every change calls the components inside the very call that caused it.
class SceneObject : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    //! The object's own flag.
    Q_PROPERTY(bool active READ activeSelf WRITE setActive NOTIFY activeChanged)
    Q_PROPERTY(bool activeInScene READ isActive NOTIFY activeInSceneChanged)
    Q_PROPERTY(QString tag MEMBER tag)
    //! Moves to the persistent root, instead of dying, when its scene is unloaded.
    Q_PROPERTY(bool survivesSceneLoads MEMBER survivesSceneLoads)

public:
    explicit SceneObject(QQuickItem* parent = nullptr);
    ~SceneObject() override;

    bool activeSelf() const { return m_activeSelf; }
    //! Takes effect, callbacks included, before it returns.
    Q_INVOKABLE void setActive(bool active);
    bool isActive() const { return m_active; }
    //! True from the moment destruction begins: such an object counts as absent.
    bool isGone() const { return m_gone; }

    //! The nearest scene object above, plain items in between left out.
    SceneObject* parentObject() const;
    std::vector<SceneObject*> childObjects() const;
    //! Names from the scene's root to this object, joined by "/".
    Q_INVOKABLE QString path() const;
    //! The scene object at a path of names below this one, or null.
    Q_INVOKABLE host::SceneObject* child(const QString& path) const;

    //! Moves the object with its subtree; `keepPlace` keeps it on screen as it is,
    //! its turn and size included.
    void setParentObject(QQuickItem* parent, bool keepPlace = false);
    //! Place among the siblings; later ones draw above.
    int siblingIndex() const;
    void setSiblingIndex(int index);

    //! Hides the subtree while it is whole, tells the components, children last to first, then deletes it.
    Q_INVOKABLE void remove();

    //! Adds a component; on an active object it is created and shown before this returns.
    template <class T, class... Args>
    T* add(Args&&... args) {
        auto* component = new T(std::forward<Args>(args)...);
        attach(component);
        return component;
    }

    std::vector<SceneComponent*> components() const;
    //! The first component of this type on this object, created yet or not.
    template <class T>
    T* component() const {
        return first<T>(components());
    }
    //! On this object or the nearest one above.
    template <class T>
    T* componentInParents(bool inactiveToo = false) const {
        for (const SceneObject* object = this; object; object = object->parentObject()) {
            if (!inactiveToo && !object->isActive()) continue;
            if (T* found = object->component<T>()) return found;
        }
        return nullptr;
    }
    //! On this object and below, top-down.
    template <class T>
    std::vector<T*> componentsInChildren(bool inactiveToo = false) const {
        std::vector<T*> found;
        visit([&](const SceneObject* object) {
            if (!inactiveToo && !object->isActive()) return;
            for (SceneComponent* component : object->components())
                if (T* match = dynamic_cast<T*>(component)) found.push_back(match);
        });
        return found;
    }
    template <class T>
    T* componentInChildren(bool inactiveToo = false) const {
        const auto found = componentsInChildren<T>(inactiveToo);
        return found.empty() ? nullptr : found.front();
    }
    //! This object and all scene objects below it, parents first.
    template <class Visitor>
    void visit(Visitor&& visitor) const {
        visitor(this);
        for (const SceneObject* child : childObjects())
            child->visit(visitor);
    }

    //! Makes a new object from a template. Its components run as soon as it is whole.
    //! Null, with an error in the log, when the template doesn't make a scene object.
    static SceneObject* instantiate(QQmlComponent& source, QQuickItem* parent,
                                    const QVariantMap& properties = {});

    QString tag;
    bool survivesSceneLoads = false;

signals:
    void activeChanged();
    void activeInSceneChanged();

protected:
    void componentComplete() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    friend class SceneComponent;
    friend class Scenes;

    template <class T>
    static T* first(const std::vector<SceneComponent*>& components) {
        for (SceneComponent* component : components)
            if (T* match = dynamic_cast<T*>(component)) return match;
        return nullptr;
    }
    void attach(SceneComponent* component);
    void setSceneRoot(bool root);
    bool wantsActive() const;
    void refresh();
    void tearDown(bool deleting);
    void watchPlainParents();

    bool m_activeSelf = true;
    bool m_active = false;
    bool m_sceneRoot = false;
    bool m_gone = false;
    std::vector<QMetaObject::Connection> m_parentWatches;
};

} // namespace host
