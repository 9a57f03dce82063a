/*
 * Searches the item trees of the loaded scenes for failed loaders, and lays guide lines over an
 * object while it is shown. The search goes depth first and hands down the nearest scene object,
 * so that each find can be logged with its path. The grid holds weak pointers to its lines from
 * onShown() until onHidden() removes them.
 */
#include "DevTools/Aids/SceneAids.h"

#include "Host/Scene/Scenes.h"
#include "Logging/VelkLog.h"

//! Calls back for each loader below an item that has nothing to show, with the scene object around it.
static void eachBroken(QQuickItem* item, host::SceneObject* around,
                       const std::function<void(host::SceneObject*)>& found) {
    if (auto* object = qobject_cast<host::SceneObject*>(item)) {
        // An inactive object ends the search for everything below it, so loaders in hidden parts
        // aren't counted.
        if (!object->isActive()) return;
        around = object;
    }
    constexpr int failed = 3; // Loader.Error
    if (item->inherits("QQuickLoader") && item->property("status").toInt() == failed) found(around);
    const auto children = item->childItems();
    for (QQuickItem* child : children)
        eachBroken(child, around, found);
}

void FindMissingScripts::FindMissingInCurrentScene() {
    const QString rule(55, u'═');
    VelkLog::Log(rule);
    VelkLog::Log("🔍 <color=cyan>Starting Missing Scripts scan...</color>");
    VelkLog::Log(rule);
    int count = 0;
    const auto* scenes = host::Scenes::instance();
    for (int i = 0; i < scenes->count(); ++i)
        eachBroken(scenes->rootAt(i), nullptr, [&count](host::SceneObject* object) {
            VelkLog::Error(
                QString("❌ <color=red>Missing Script #%1</color>\n   📁 Path: <color=yellow>%2</color>\n"
                        "   🎮 Object: %3")
                    .arg(++count)
                    .arg(object->path(), object->objectName()),
                object);
        });
    VelkLog::Log(rule);
    if (count > 0)
        VelkLog::Warning(QString("⚠️ <color=orange>%1 Missing Scripts found!</color>").arg(count));
    else
        VelkLog::Log("✅ <color=green>No Missing Scripts found!</color>");
    VelkLog::Log(rule);
}

void CreateGrid::onShown() {
    if (createWidthGuider) lay(widthObj, width, "LineWidth_", {double(cellSize), 0});
    // The y axis of Qt Quick points down, so the negative step puts higher indexes further up.
    if (createHieghtGuider) lay(heightObj, height, "LineHeight_", {0, -double(cellSize)});
}

void CreateGrid::onHidden() {
    // A line that was already deleted is null in its QPointer and is skipped.
    for (const auto& line : std::exchange(m_lines, {}))
        if (line) line->remove();
}

void CreateGrid::lay(QQmlComponent* source, int length, const QString& name, QPointF step) {
    // A width of 1080 with cells of 10 gives 108 lines, at -54 to 53 steps from the middle. A cell
    // size of 0 or less gives no lines instead of a division by zero.
    const int count = cellSize > 0 ? length / cellSize : 0;
    if (!source) return;
    const QPointF middle(object()->width() / 2, object()->height() / 2);
    for (int i = -(count / 2); i < count / 2; ++i) {
        host::SceneObject* line = host::SceneObject::instantiate(*source, object());
        if (!line) return;
        line->setObjectName(name + QString::number(i));
        line->setPosition(middle + step * i);
        m_lines.emplace_back(line);
    }
}
