/*
 * Fills one place of the base scene with the QML files that features registered for it, while that
 * scene is still being built.
 */
#include "App/FeatureParts.h"

#include "Host/Scene/AppWide.h"
#include "Host/Scene/Scenes.h"

#include <QQmlComponent>
#include <QQmlEngine>

FeatureParts::FeatureParts(QQuickItem* parent) : QQuickItem(parent) { host::coversNothing(this); }

void FeatureParts::componentComplete() {
    QQuickItem::componentComplete();
    QQmlEngine* engine = qmlEngine(this);
    // `place` is read only here, so changing it later adds or removes nothing.
    for (const Feature::Part& part : Feature::parts(Feature::Place(m_place))) {
        QQmlComponent component(engine, part.file);
        host::SceneObject::instantiate(component, this);
    }
}

void AboveAllScenes::onCreated() {
    host::coversNothing(object());
    keepAppWide(object());
    object()->setZ(-1); // below all else that is app-wide
}
