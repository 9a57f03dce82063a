#pragma once

#include <QMarginsF>
#include <QQuickItem>

namespace host {

//! The plane on which screens are laid out, in units of a phone of 1080 x 1920: it fills its parent, the
//! window's content, and is scaled as a whole by sqrt(w/1080 * h/1920). Only its area is fixed: layouts fill
//! whatever width and height it has, and follow them as they change.
//!
//! Points. World, screen and pointer points are all points of Qt Quick's scene: device-independent pixels
//! from the window's top left, y downwards. `item->mapToScene()` and `mapFromScene()` take any item's
//! coordinates there and back, the canvas's own included. The same goes for all positions of the host:
//! what is given with y upwards changes its sign.
//!
//! Order. Among siblings the later are drawn above and touched first (SceneObject::setSiblingIndex).
//! Canvases beside each other in a window go by `order`. A canvas inside another only fills its parent.
class ScreenCanvas : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int order READ order WRITE setOrder NOTIFY zChanged)
    //! Keeps room for a whole page of 1080 x 1920, for layouts that are fixed: on a screen that is narrower
    //! or broader than that, everything is a little smaller and there is room left over in the other
    //! direction.
    Q_PROPERTY(bool holdsPage READ holdsPage WRITE setHoldsPage NOTIFY holdsPageChanged)
    //! The part that no notch, corner or system bar covers.
    Q_PROPERTY(QRectF safeArea READ safeArea NOTIFY safeAreaChanged)

public:
    //! PopupOrder is that of the canvas which carries popups.
    enum Order { PopupOrder = 32767 };
    Q_ENUM(Order)

    explicit ScreenCanvas(QQuickItem* parent = nullptr);
    ~ScreenCanvas() override;

    static qreal scaleFor(const QSizeF& window);
    //! The scale at which an item on a canvas is shown; that of an ordinary canvas for one on none.
    static qreal scaleOf(const QQuickItem* item);
    //! The nearest canvas at or above an item, or null.
    static ScreenCanvas* of(const QQuickItem* item);

    int order() const { return int(z()); }
    void setOrder(int order) { setZ(order); }

    bool holdsPage() const { return m_holdsPage; }
    void setHoldsPage(bool holds);

    QRectF safeArea() const { return m_safeArea; }
    //! What the device covers at each edge of its screen, in scene units. A desktop covers nothing.
    static void setDeviceInsets(const QMarginsF& insets);

signals:
    void holdsPageChanged();
    void safeAreaChanged();

protected:
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    void fit();

    QMetaObject::Connection m_widthWatch, m_heightWatch;
    QRectF m_safeArea;
    bool m_holdsPage = false;
};

} // namespace host
