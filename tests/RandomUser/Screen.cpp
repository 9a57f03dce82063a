#include "RandomUser/Screen.h"

#include "Host/Input/Input.h"
#include "Host/Layout/OpacityGroup.h"

#include <QQuickWindow>

#include <cmath>
#include <map>

//! Unlike lists and the plates under dialogs, which take touches too.
static bool isControl(const QQuickItem* item) {
    return item->inherits("QQuickMouseArea") || item->inherits("host::PressArea") ||
           item->inherits("QQuickTextInput") || item->inherits("QQuickTextEdit");
}

static bool takesTouches(const QQuickItem* item) {
    // A mouse area has a switch of its own, and lets touches through while that is off
    if (item->inherits("QQuickMouseArea") && !item->property("enabled").toBool()) return false;
    return item->acceptedMouseButtons().testFlag(Qt::LeftButton) && !item->inherits("QQuickText") &&
           !host::OpacityGroup::letsTouchesThrough(item);
}

static void collect(QQuickItem* item, QList<QQuickItem*>& controls) {
    // The choice of the server would lead the app away from its platform
    if (!item->isVisible() || !item->isEnabled() || item->opacity() == 0 || item->objectName() == u"Server")
        return;
    if (item->acceptedMouseButtons() && isControl(item)) controls.append(item);
    for (QQuickItem* child : item->childItems())
        collect(child, controls);
}

static QList<QQuickItem*> controlsOf(QQuickWindow& window) {
    QList<QQuickItem*> controls;
    if (!host::Input::instance()->isLocked()) collect(window.contentItem(), controls);
    return controls;
}

static QString nameOf(const QQuickItem* control) {
    QStringList names;
    QString caption;
    for (const QQuickItem* item = control; item && names.size() < 4; item = item->parentItem()) {
        const QString type = QLatin1String(item->metaObject()->className());
        if (!item->objectName().isEmpty())
            names.prepend(item->objectName());
        else if (const qsizetype end = type.indexOf(u"_QMLTYPE"); end > 0)
            names.prepend(type.left(end));
        if (type.startsWith(u"Button_") && caption.isEmpty()) caption = item->property("text").toString();
    }
    return names.join(u'/') +
           (caption.isEmpty() ? QString() : QStringLiteral(" \"%1\"").arg(caption.left(40)));
}

std::optional<QPointF> Screen::reach(QQuickItem* item) {
    const QRectF window({}, item->window()->size() - QSize(1, 1));
    const QRectF place = item->mapRectToScene(item->boundingRect()) & window;
    if (place.isEmpty()) return {};
    // A card of a hand shows but an edge, and a board is one control
    for (int tries = 0; tries < 3; ++tries) {
        const QPointF any(place.left() + m_random.bounded(place.width()),
                          place.top() + m_random.bounded(place.height()));
        const QPointF point = (tries == 1 ? place.center() : any).toPoint();
        const auto items = host::Input::instance()->itemsAt(point);
        const auto top = std::ranges::find_if(items, takesTouches);
        if (top != items.end() && *top == item && window.contains(point)) return point;
    }
    return {};
}

std::optional<Target> Screen::choose(QQuickWindow& window) {
    std::multimap<double, Target> drawn;
    for (QQuickItem* control : controlsOf(window)) {
        const QString name = nameOf(control);
        const double wait = -std::log(1 - m_random.generateDouble()) * (1 + m_chosen.value(name));
        drawn.emplace(wait, Target{control, {}, name});
    }
    for (auto& [wait, target] : drawn)
        if (const auto point = reach(target.item)) {
            target.point = *point;
            ++m_chosen[target.name];
            return target;
        }
    return {};
}

bool Screen::takesTaps(QQuickWindow& window) {
    // From the top, where those are that nothing covers
    const auto controls = controlsOf(window);
    return std::any_of(controls.rbegin(), controls.rend(),
                       [this](QQuickItem* control) { return reach(control).has_value(); });
}

QString Screen::topmost(QQuickWindow& window) {
    if (host::Input::instance()->isLocked()) return QStringLiteral("the lock of all input");
    const auto items = host::Input::instance()->itemsAt(QPoint(window.width(), window.height()) / 2);
    const auto top = std::ranges::find_if(items, takesTouches);
    return top == items.end() ? QStringLiteral("nothing") : nameOf(*top);
}
