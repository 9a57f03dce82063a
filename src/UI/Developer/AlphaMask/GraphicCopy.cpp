#include "UI/Developer/AlphaMask/GraphicCopy.h"

#include "Host/Layout/ScreenCanvas.h"

#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItemGrabResult>
#include <QQuickWindow>

#include <cmath>

namespace Velk::UI {

//! Renews the copies in a window after each frame, since nothing tells what in it has changed. That takes a
//! frame itself, so all are renewed in the same one, and no round follows it: a window at rest stays so.
class CopyRounds : public QObject {
public:
    static void join(GraphicCopy* copy) {
        QQuickWindow* window = copy->graphic()->window();
        if (!window) return;
        auto* rounds =
            static_cast<CopyRounds*>(window->findChild<QObject*>(Name, Qt::FindDirectChildrenOnly));
        if (!rounds) rounds = new CopyRounds(window);
        if (rounds->m_copies.contains(copy)) return;
        rounds->m_copies.append(copy);
        rounds->askForRound();
    }

private:
    static inline const QString Name = QStringLiteral("copy rounds");

    explicit CopyRounds(QQuickWindow* window) : QObject(window) {
        setObjectName(Name);
        connect(window, &QQuickWindow::afterAnimating, this, [this] {
            if (!std::exchange(m_isGrabbing, false)) askForRound();
        });
    }
    void askForRound() {
        if (!m_copies.isEmpty() && !std::exchange(m_isAsked, true))
            QMetaObject::invokeMethod(this, &CopyRounds::round, Qt::QueuedConnection);
    }
    void round() {
        m_isAsked = false;
        m_copies.removeIf([](const auto& copy) { return !copy || copy->m_layerBefore.isEmpty(); });
        for (const auto& copy : std::as_const(m_copies))
            m_isGrabbing |= copy->grab();
    }

    QList<QPointer<GraphicCopy>> m_copies;
    bool m_isAsked = false, m_isGrabbing = false;
};

static GraphicCopy* copyOf(const QQuickItem* item) {
    return item->findChild<GraphicCopy*>(QString(), Qt::FindDirectChildrenOnly);
}

//! What an item and its children may draw on. Letters reach a little beyond their lines.
static QRectF drawnArea(const QQuickItem* item) {
    if (item->clip()) return item->clipRect();
    QRectF area;
    if (item->flags() & QQuickItem::ItemHasContents) {
        const auto* picture = qobject_cast<const PictureItem*>(item);
        const qreal beyond = picture ? picture->drawnFormat().margin / picture->drawnFormat().scale : 16;
        area = item->boundingRect().adjusted(-beyond, -beyond, beyond, beyond);
    }
    const auto children = item->childItems();
    for (const QQuickItem* child : children)
        if (child->isVisible()) area |= item->mapRectFromItem(child, drawnArea(child));
    return area;
}

GraphicCopy::GraphicCopy(QQuickItem* graphic, QObject* holder) : m_graphic(graphic), m_holder(holder) {
    setParent(graphic);
    holder->setParent(this);
}

GraphicCopy* GraphicCopy::replace(QQuickItem* graphic) {
    GraphicCopy* copy = copyOf(graphic);
    if (!copy) {
        QQmlEngine* engine = nullptr;
        for (const QQuickItem* item = graphic; item && !engine; item = item->parentItem())
            engine = qmlEngine(item);
        if (!engine) return nullptr;
        QQmlComponent holder(engine, QUrl("qrc:/qt/qml/Velk/App/UI/Developer/AlphaMask/GraphicLayer.qml"));
        QObject* made = holder.create();
        if (!made) return nullptr;
        copy = new GraphicCopy(graphic, made);
    }
    if (copy->m_layerBefore.isEmpty()) {
        QObject* layer = copy->layer();
        for (const char* setting : {"effect", "enabled", "sourceRect", "textureSize"})
            copy->m_layerBefore.insert(setting, layer->property(setting));
        layer->setProperty("effect", copy->m_holder->property("effect"));
        layer->setProperty("enabled", true);
    }
    CopyRounds::join(copy);
    return copy;
}

bool GraphicCopy::isReplaced(const QQuickItem* item) {
    const GraphicCopy* copy = copyOf(item);
    return copy && !copy->m_layerBefore.isEmpty();
}

void GraphicCopy::giveBack() {
    if (m_layerBefore.isEmpty()) return;
    m_grab.reset();
    m_picture = {};
    m_clearedSize = {};
    setParentItem(nullptr);
    layer()->setProperty("enabled", false);
    const QVariantMap before = std::exchange(m_layerBefore, {});
    for (auto setting = before.begin(); setting != before.end(); ++setting)
        layer()->setProperty(setting.key().toLatin1(), *setting);
}

bool GraphicCopy::grab() {
    auto* place = m_holder->property("place").value<QQuickItem*>();
    auto* source = place ? place->property("source").value<QQuickItem*>() : nullptr;
    const QQuickWindow* window = m_graphic->window();
    if (!source || !window || !window->isVisible() || !m_graphic->isVisible()) return false;
    setParentItem(place);

    // In whole pixels of the screen, so that letters stay sharp
    const qreal scale = host::ScreenCanvas::scaleOf(m_graphic) * window->effectiveDevicePixelRatio();
    const QRect pixels = QTransform::fromScale(scale, scale).mapRect(drawnArea(m_graphic)).toAlignedRect();
    const QRectF area(QPointF(pixels.topLeft()) / scale, QSizeF(pixels.size()) / scale);
    if (pixels.isEmpty() || m_graphic->size().isEmpty()) {
        take({}, area);
        return false;
    }
    // The software renderer gives a layer of a new size no alpha if anything opaque is in it, so that is
    // drawn empty once, from beside the graphic
    const bool isNewSize = pixels.size() != m_clearedSize;
    if (isNewSize) m_clearedSize = {};
    layer()->setProperty("sourceRect", isNewSize ? area.translated(2 * area.width(), 0) : area);
    layer()->setProperty("textureSize", pixels.size());
    source->setSize({1, 1}); // under an effect it has none, and it must not add to its parent's extent
    m_grab = source->grabToImage(pixels.size());
    if (!m_grab) return false;
    connect(m_grab.get(), &QQuickItemGrabResult::ready, this, [=, this] {
        if (!isNewSize) return take(m_grab->image(), area);
        m_clearedSize = pixels.size();
        if (QQuickWindow* shown = m_graphic->window()) shown->update(); // brings the next round
    });
    return true;
}

void GraphicCopy::take(const QImage& picture, const QRectF& area) {
    // The layer's effect lies at the item's corner, or in some versions of Qt at that of what it draws
    if (const QQuickItem* place = parentItem())
        setPosition(area.topLeft() + m_graphic->position() - place->position());
    setSize(area.size());
    change(m_picture, picture);
}

PictureItem::Painting GraphicCopy::painting() const {
    return [picture = m_picture](const Format& format) {
        if (picture.isNull() || picture.size() == format.pixels) return picture;
        return picture.scaled(format.pixels, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    };
}

} // namespace Velk::UI
