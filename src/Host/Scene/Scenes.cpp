/*
 * Keeps the loaded scenes in a list, base first, and moves objects between them. An immediate load
 * builds its scene within the call, while an asynchronous one waits in `m_pending` until the frame
 * loop has taken it through its steps; both have to pass canLoad() and end in show(). Unloading
 * first moves the surviving objects to the persistent root, which belongs to no scene, and then
 * removes the rest.
 */
#include "Host/Scene/Scenes.h"

#include "Host/Frame/FrameLoop.h"

#include <QQmlComponent>
#include <QQmlEngine>

namespace host {

static Scenes* theScenes = nullptr;

// The item must have its parent by now: that one is captured, and its size is followed until
// either of the two is destroyed.
static void fillParent(QQuickItem* item) {
    QQuickItem* parent = item->parentItem();
    const auto resize = [item, parent] { item->setSize(parent->size()); };
    QObject::connect(parent, &QQuickItem::widthChanged, item, resize);
    QObject::connect(parent, &QQuickItem::heightChanged, item, resize);
    resize();
}

void coversNothing(QQuickItem* item) {
    auto* empty = new QQuickItem;
    // Only a QObject parent: the mask is deleted with the item but is not shown in it. At 0 by 0
    // it contains no point.
    empty->setParent(item);
    item->setContainmentMask(empty);
}

Scenes::Scenes(QQmlEngine& engine, QQuickItem* stage)
    : m_engine(engine), m_stage(stage), m_persistent(new SceneObject(stage)) {
    Q_ASSERT(!theScenes);
    theScenes = this;
    m_persistent->setObjectName("Persistent");
    m_persistent->setZ(1); // above the scenes, whichever come later
    coversNothing(m_persistent);
    fillParent(m_persistent);
    m_persistent->setSceneRoot(true);
    // advance() is called only from here, so loadAsync() needs a frame loop that exists before
    // this object.
    if (auto* loop = FrameLoop::instance())
        loop->addPhaseWork(FrameLoop::Phase::Clocks, this, [this] {
            // A copy, because a step runs signal handlers and scene code that may call loadAsync()
            // and grow the vector. Such a load gets its first step in the next round.
            const auto pending = m_pending;
            for (const auto& load : pending)
                advance(*load);
            std::erase_if(m_pending, [](const auto& load) { return load->isDone(); });
        });
}

Scenes::~Scenes() {
    // The persistent root goes after the scenes, as unload() may still move survivors to it.
    while (!m_loaded.empty())
        unload(m_loaded.size() - 1);
    if (m_persistent) m_persistent->remove();
    theScenes = nullptr;
}

Scenes* Scenes::instance() { return theScenes; }

void Scenes::add(const QString& name, const QUrl& source) {
    if (!m_sources.contains(name)) m_names.append(name);
    m_sources.insert(name, source);
}

bool Scenes::canLoad(const QString& name, LoadMode mode) const {
    if (!m_sources.contains(name)) {
        qCritical("There is no scene named \"%s\"", qPrintable(name));
        return false;
    }
    // An additive load passes with 0 or 1 scenes loaded and is refused with 2. Single passes at
    // any count, since show() empties the list.
    if (mode == LoadMode::Additive && m_loaded.size() > 1) {
        qCritical("Scene \"%s\" refused: \"%s\" is still on top", qPrintable(name),
                  qPrintable(m_loaded.back().name));
        return false;
    }
    return true;
}

bool Scenes::load(const QString& name, LoadMode mode) {
    if (!canLoad(name, mode)) return false;
    emit loading(name, mode);
    QQmlComponent source(&m_engine, m_sources.value(name), QQmlComponent::PreferSynchronous);
    return show(name, mode, source);
}

std::shared_ptr<SceneLoad> Scenes::loadAsync(const QString& name, LoadMode mode) {
    auto load = std::make_shared<SceneLoad>();
    load->m_name = name;
    load->m_mode = mode;
    m_pending.push_back(load);
    return load;
}

void Scenes::advance(SceneLoad& load) {
    FrameLoop::wake(); // for the next step
    // The step is raised before its work is done: 0 starts the component, 1 polls it and shows the
    // scene, 2 reports the end. While the component is loading, step 1 sets itself back, so a load
    // that is ready at the first poll takes three calls and each further poll adds one.
    switch (load.m_step++) {
    case 0:
        if (!canLoad(load.m_name, load.m_mode)) {
            load.m_done = true;
            return;
        }
        emit loading(load.m_name, load.m_mode);
        load.m_source = std::make_unique<QQmlComponent>(&m_engine, m_sources.value(load.m_name),
                                                        QQmlComponent::Asynchronous);
        return;
    case 1:
        if (load.m_source->isLoading()) {
            load.m_step = 1;
            return;
        }
        // another load may have finished meanwhile
        load.m_succeeded =
            canLoad(load.m_name, load.m_mode) && show(load.m_name, load.m_mode, *load.m_source);
        load.m_source.reset();
        return;
    default:
        load.m_done = true;
    }
}

bool Scenes::show(const QString& name, LoadMode mode, QQmlComponent& source) {
    // Built before anything is unloaded, so a template that fails leaves the loaded scenes as they
    // were.
    SceneObject* root = SceneObject::instantiate(source, m_stage);
    if (!root) return false;
    if (mode == LoadMode::Single)
        while (!m_loaded.empty())
            unload(m_loaded.size() - 1);
    if (root->objectName().isEmpty()) root->setObjectName(name);
    fillParent(root);
    m_loaded.push_back({name, root});
    if (auto* loop = FrameLoop::instance()) loop->clock().sceneLoaded();
    // Comes after listing and sizing, because objects become active only under the root of a
    // loaded scene.
    root->setSceneRoot(true);
    emit loaded(name, mode);
    return true;
}

void Scenes::unloadLast() {
    if (m_loaded.size() > 1) unload(m_loaded.size() - 1);
}

void Scenes::unload(size_t index) {
    // The copy outlives the entry, which goes first so that code run by the removal no longer
    // counts this scene as loaded.
    const Loaded scene = m_loaded[index];
    m_loaded.erase(m_loaded.begin() + qsizetype(index));
    if (scene.root) {
        // Gathered before any is moved, since moving changes the tree that visit() walks.
        std::vector<SceneObject*> survivors;
        scene.root->visit([&](const SceneObject* object) {
            if (object->survivesSceneLoads) survivors.push_back(const_cast<SceneObject*>(object));
        });
        for (SceneObject* object : survivors)
            // one inside another moves with it
            if (object->parentObject() && scene.root->isAncestorOf(object))
                object->setParentObject(m_persistent, true);
        scene.root->remove();
    }
    emit unloaded(scene.name);
}

QString Scenes::nameAt(int index) const {
    return index >= 0 && index < count() ? m_loaded[size_t(index)].name : QString();
}

SceneObject* Scenes::rootAt(int index) const {
    return index >= 0 && index < count() ? m_loaded[size_t(index)].root.data() : nullptr;
}

SceneObject* Scenes::root(const QString& name) const {
    for (const Loaded& scene : m_loaded)
        if (scene.name == name) return scene.root;
    return nullptr;
}

void Scenes::moveTo(SceneObject* object, int index) {
    if (SceneObject* root = rootAt(index); root && object && object->parentItem() != root)
        object->setParentObject(root, true);
}

// The persistent root comes last, so find() prefers a match in a scene, the base before the one on
// top.
std::vector<SceneObject*> Scenes::roots() const {
    std::vector<SceneObject*> found;
    for (const Loaded& scene : m_loaded)
        if (scene.root) found.push_back(scene.root);
    if (m_persistent) found.push_back(m_persistent);
    return found;
}

} // namespace host
