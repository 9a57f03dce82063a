/*
 * Gives Qt Quick items an active state that is inherited through the tree. An object is active
 * when its own flag is set and its nearest SceneObject ancestor is active, or when it is a scene
 * root. Changes of flag, parent or completion lead to refresh(), which updates the flags of the
 * subtree, then the visibility, and last lets the components run their callbacks. tearDown() uses
 * the same path to hide everything before it destroys from the leaves up.
 */
#include "Host/Scene/SceneObject.h"

#include "Host/Scene/SceneComponent.h"

#include <QQmlComponent>
#include <QQmlContext>
#include <QQmlEngine>
#include <QTransform>

#include <algorithm>
#include <cmath>

namespace host {

SceneObject::SceneObject(QQuickItem* parent) : QQuickItem(parent) {
    setVisible(false);
    // A parent given to the base constructor is set before this class's itemChange() can be
    // called, so its work is done here.
    if (parent) {
        watchPlainParents();
        refresh();
    }
}

// Must happen here, while child items and components still exist; the base destructors let go of
// them. After remove() it does nothing.
SceneObject::~SceneObject() { tearDown(true); }

void SceneObject::setActive(bool active) {
    if (active == m_activeSelf) return;
    m_activeSelf = active;
    const QPointer<SceneObject> self(this);
    refresh();
    if (self) emit activeChanged();
}

SceneObject* SceneObject::parentObject() const {
    for (QQuickItem* item = parentItem(); item; item = item->parentItem())
        if (auto* object = qobject_cast<SceneObject*>(item)) return object;
    return nullptr;
}

static void collectChildren(const QQuickItem* item, std::vector<SceneObject*>& found) {
    const auto children = item->childItems();
    for (QQuickItem* child : children) {
        if (auto* object = qobject_cast<SceneObject*>(child)) {
            // A gone object is left out together with all that lies below it.
            if (!object->isGone()) found.push_back(object);
        } else {
            collectChildren(child, found);
        }
    }
}

std::vector<SceneObject*> SceneObject::childObjects() const {
    std::vector<SceneObject*> found;
    collectChildren(this, found);
    return found;
}

QString SceneObject::path() const {
    const SceneObject* parent = parentObject();
    return parent ? parent->path() + u'/' + objectName() : objectName();
}

// For "a/b" it looks for "b" below each child named "a" in turn, so a first "a" without a "b"
// doesn't end the search. Without a slash the index is -1, and left(-1) gives the whole text.
SceneObject* SceneObject::child(const QString& path) const {
    const auto slash = path.indexOf(u'/');
    const QString first = path.left(slash);
    for (SceneObject* object : childObjects()) {
        if (object->objectName() != first) continue;
        if (slash < 0) return object;
        if (SceneObject* found = object->child(path.mid(slash + 1))) return found;
    }
    return nullptr;
}

void SceneObject::setParentObject(QQuickItem* parent, bool keepPlace) {
    // Measured before the parent changes, as the old place can't be found afterwards.
    const QPointF middle = mapToScene({width() / 2, height() / 2});
    const auto toScene = [](const QQuickItem* item) {
        return item ? item->itemTransform(nullptr, nullptr) : QTransform();
    };
    const QTransform before = toScene(parentItem()), after = toScene(parent);
    setParent(parent);
    setParentItem(parent);
    if (!keepPlace || !parent) return;
    // Items scale all sides alike, so where a parent's x axis goes tells its turn and size
    const auto turn = [](const QTransform& t) { return qRadiansToDegrees(std::atan2(t.m12(), t.m11())); };
    const auto size = [](const QTransform& t) { return std::hypot(t.m11(), t.m12()); };
    // From a parent turned by 30 degrees to one turned by 10, the object gains 20. The small
    // tolerance keeps rounding noise from changing the property.
    if (const qreal change = turn(before) - turn(after); std::abs(change) > 1e-9)
        setRotation(rotation() + change);
    // From a parent of size 2 to one of size 0.5 the scale is multiplied by 4. A parent scaled to
    // nothing is left out, as it would divide by zero.
    if (size(after) > 0 && std::abs(size(before) / size(after) - 1) > 1e-9)
        setScale(scale() * size(before) / size(after));
    // Comes last, because turning and scaling may move the middle. The shift is the wanted middle
    // minus the present one, both in the new parent's coordinates.
    setPosition(position() + parent->mapFromScene(middle) - mapToItem(parent, {width() / 2, height() / 2}));
}

int SceneObject::siblingIndex() const {
    return parentItem() ? int(parentItem()->childItems().indexOf(const_cast<SceneObject*>(this))) : 0;
}

// The index counts plain items too and holds for the list without this object. Moving A to 2 in A,
// B, C, D leaves B, C, D, and stacking after C gives B, C, A, D. Larger indexes end up last,
// negative ones first.
void SceneObject::setSiblingIndex(int index) {
    if (!parentItem()) return;
    auto siblings = parentItem()->childItems();
    siblings.removeOne(this);
    if (siblings.isEmpty()) return;
    if (index <= 0)
        stackBefore(siblings.first());
    else
        stackAfter(siblings[std::min<qsizetype>(index, siblings.size()) - 1]);
}

std::vector<SceneComponent*> SceneObject::components() const {
    std::vector<SceneComponent*> found;
    for (QObject* child : children())
        if (auto* component = qobject_cast<SceneComponent*>(child); component && !component->isGone())
            found.push_back(component);
    return found;
}

void SceneObject::attach(SceneComponent* component) {
    component->setParent(this);
    // On an active object this runs onCreated and onShown before attach() returns, if the
    // component is complete and enabled.
    component->sync();
}

void SceneObject::setSceneRoot(bool root) {
    m_sceneRoot = root;
    refresh();
}

bool SceneObject::wantsActive() const {
    // While QML is still building the object it stays inactive, so that no callback sees half-set
    // properties.
    if (m_gone || !m_activeSelf || !isComponentComplete()) return false;
    if (m_sceneRoot) return true;
    const SceneObject* parent = parentObject();
    // Reads the parent's stored flag, so a parent has to be updated before its children.
    return parent && parent->m_active;
}

void SceneObject::refresh() {
    // All flags change before the first callback, so that callbacks see one consistent state.
    std::vector<QPointer<SceneObject>> changed;
    const auto collect = [&](auto& self, SceneObject* object) -> void {
        const bool active = object->wantsActive();
        // Ends the walk here: objects below depend on what lies above only through this flag. A
        // child switched off by itself thus keeps its subtree untouched when the parent changes.
        if (active == object->m_active) return;
        object->m_active = active;
        changed.emplace_back(object);
        for (SceneObject* child : object->childObjects())
            self(self, child);
    };
    collect(collect, this);
    if (changed.empty()) return;

    std::vector<QPointer<SceneComponent>> components;
    for (const auto& object : changed)
        if (object)
            for (SceneComponent* component : object->components())
                components.emplace_back(component);
    // Sorted across all changed objects, so a low order deep in the tree still goes before a
    // higher one at the top. Equal orders keep tree order.
    std::stable_sort(components.begin(), components.end(),
                     [](const auto& a, const auto& b) { return a->executionOrder() < b->executionOrder(); });

    for (const auto& object : changed) {
        if (!object) continue;
        object->setVisible(object->m_active);
        // Checked again, since handlers of the visibility change may have deleted the object.
        if (object) emit object->activeInSceneChanged();
    }
    // A callback may change any object again; each component then follows its newest state.
    for (const auto& component : components)
        if (component) component->sync();
}

void SceneObject::remove() {
    if (m_gone) return;
    tearDown(false);
    deleteLater();
}

// Clearing both flags makes the refresh hide the whole subtree before the first onDestroyed. Then
// children go before their parent's own components, each list from last to first. The object is
// marked gone only at the end, which also makes a second call do nothing.
void SceneObject::tearDown(bool deleting) {
    if (m_gone) return;
    m_activeSelf = false;
    m_sceneRoot = false;
    refresh(); // hides while the subtree is whole
    auto children = childObjects();
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        (*child)->tearDown(deleting);
    auto own = components();
    for (auto component = own.rbegin(); component != own.rend(); ++component)
        (*component)->tearDown();
    m_gone = true;
}

// An item is told only of its own change of parent. When a plain item between this object and the
// next SceneObject moves elsewhere, nothing else would report it, so each of them is watched. The
// list is rebuilt on every change, as the chain may be a different one.
void SceneObject::watchPlainParents() {
    for (const auto& watch : m_parentWatches)
        disconnect(watch);
    m_parentWatches.clear();
    for (QQuickItem* item = parentItem(); item && !qobject_cast<SceneObject*>(item);
         item = item->parentItem())
        m_parentWatches.push_back(connect(item, &QQuickItem::parentChanged, this, [this] {
            watchPlainParents();
            refresh();
        }));
}

void SceneObject::componentComplete() {
    // Goes first: it marks the item as complete, without which wantsActive() stays false.
    QQuickItem::componentComplete();
    refresh();
}

void SceneObject::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickItem::itemChange(change, data);
    if (change == ItemParentHasChanged && !m_gone) {
        watchPlainParents();
        refresh();
    }
}

SceneObject* SceneObject::instantiate(QQmlComponent& source, QQuickItem* parent,
                                      const QVariantMap& properties) {
    QQmlContext* context = source.creationContext();
    if (!context && source.engine()) context = source.engine()->rootContext();
    // Creation is split in two, so that properties and parent are in place before completion
    // activates the object and runs onCreated.
    QObject* made = source.beginCreate(context);
    auto* object = qobject_cast<SceneObject*>(made);
    if (object) {
        source.setInitialProperties(object, properties);
        object->setParent(parent);
        object->setParentItem(parent);
        // Keeps the JavaScript garbage collector from deleting the object.
        QQmlEngine::setObjectOwnership(object, QQmlEngine::CppOwnership);
    }
    // Also finishes an object of the wrong type, as a begun creation has to be completed before it
    // is deleted below.
    if (made) source.completeCreate();
    if (object && !source.isError()) return object;
    qCritical("Cannot make a scene object: %s",
              source.isError() ? qPrintable(source.errorString()) : "the template makes something else");
    delete made;
    return nullptr;
}

} // namespace host
