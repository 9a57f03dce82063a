/*
 * Small behaviours for scene objects, set off by starting, showing, a click or a call. The main
 * camera may come late, so it is looked for every frame until it turns up. The folding keeps its
 * state in the object's tag instead of a field, and the fading works on a list that is searched
 * for only while it is empty.
 */
#include "UI/Developer/Widgets/SceneWidgets.h"

#include "Core/App/VelkManager.h"
#include "Host/Layout/ControlEvents.h"
#include "Host/Layout/ScreenCanvas.h"
#include "Host/Motion/Tween.h"
#include "Logging/VelkLog.h"
#include "UI/Theme/PictureItem.h"

void SetCanvasCamera::onShown() {
    const auto children = object()->childItems();
    // Only direct children count, and the last canvas among them wins.
    for (QQuickItem* child : children)
        if (auto* canvas = qobject_cast<host::ScreenCanvas*>(child)) m_canvas = canvas;
    if (!m_canvas) VelkLog::Error("Canvas component not found!");
}

void SetCanvasCamera::onFrame() {
    if (!m_canvas || m_camera) return;
    if (!std::exchange(m_told, true)) VelkLog::Log("Canvas camera is not set. Setting up automatically...");
    m_canvas->setOrder(sortingOrder);
    const VelkManager* root = VelkManager::Instance();
    if (root && root->SceneManage) m_camera = root->SceneManage->mainCam;
    if (m_camera) VelkLog::Log("Canvas camera set to: " + m_camera->objectName());
}

void CollapseExpand::onStarted() {
    if (m_button)
        connect(host::ControlEvents::of(m_button), &host::ControlEvents::clicked, this,
                &CollapseExpand::CollapseAndExpand);
}

void CollapseExpand::CollapseAndExpand() {
    // Any tag other than "Collapse", an empty one included, expands the panel and makes the next
    // click fold it.
    const bool collapses = object()->tag == "Collapse";
    object()->tag = collapses ? "Expand" : "Collapse";
    if (m_parentPanel) host::tween::scale(m_parentPanel, QPointF(1, collapses ? 0 : 1), 0);
    if (m_icon) host::tween::rotateBy(m_icon, 180, 0, host::Axis::X);
}

// Goes through the whole tree below the item, a picture's own children too. QQuickImageBase is
// private to Qt, so it is asked for by name.
static void addPictures(QQuickItem* item, QList<QQuickItem*>& found) {
    const auto children = item->childItems();
    for (QQuickItem* child : children) {
        if (qobject_cast<PictureItem*>(child) || child->inherits("QQuickImageBase")) found.append(child);
        addPictures(child, found);
    }
}

void CrossFadeOnEnable::fill() {
    if (m_images.isEmpty()) addPictures(object(), m_images);
}

void CrossFadeOnEnable::onShown() {
    if (m_images.isEmpty()) return fill();
    for (QQuickItem* image : std::as_const(m_images)) {
        image->setOpacity(0);
        host::tween::fade(image, 1, 2).ease(host::Ease::Linear).unscaled().owner(this);
    }
}

void Dialoge::ShowDialoge(const QString& message) {
    // The text is set and announced first, so that bindings have it when the object becomes
    // active.
    m_message = message;
    emit messageChanged();
    object()->setActive(true);
    if (auto* animator = object()->component<host::AnimationPlayer>()) animator->trigger("ShowDialog");
}
