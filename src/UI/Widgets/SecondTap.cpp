#include "UI/Widgets/SecondTap.h"

#include "Host/Input/TouchBlocker.h"
#include "Host/Motion/Tween.h"

#include <QQuickWindow>

#include <limits>

void SecondTap::ignoreOn(QQuickItem* area) {
    if (!area || !area->window()) return;
    auto* plate = new host::TouchBlocker(area->window()->contentItem());
    const QRectF spot = area->mapRectToScene(area->boundingRect());
    plate->setPosition(spot.topLeft());
    plate->setSize(spot.size());
    plate->setZ(std::numeric_limits<float>::max());
    host::tween::value(plate, 0, 1, seconds, [](double) {}).unscaled().onComplete([plate] {
        plate->setVisible(false);
        plate->deleteLater();
    });
}
