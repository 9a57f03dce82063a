#pragma once

#include "Host/Motion/AnimationPlayer.h"
#include "Host/Scene/Ref.h"
#include "Host/Scene/SceneComponent.h"

#include <QPointer>

namespace host {
class ScreenCanvas;
}

//! Puts the canvas of its object into its place among the others and ties it to the main camera, also when
//! that comes later.
class SetCanvasCamera : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int sortingOrder MEMBER sortingOrder)

public:
    using SceneComponent::SceneComponent;
    int sortingOrder = 1;

protected:
    void onShown() override;
    void onFrame() override;

private:
    QPointer<host::ScreenCanvas> m_canvas;
    host::Ref<host::SceneObject> m_camera;
    bool m_told = false;
};

//! A button that folds a panel away and back. Its object's tag names what the next click does.
class CollapseExpand : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* button MEMBER m_button)
    Q_PROPERTY(QQuickItem* parentPanel MEMBER m_parentPanel)
    //! Turned upside down by each click.
    Q_PROPERTY(QQuickItem* icon MEMBER m_icon)

public:
    using SceneComponent::SceneComponent;
    Q_INVOKABLE void CollapseAndExpand();

protected:
    void onStarted() override;

private:
    QPointer<QQuickItem> m_button, m_parentPanel, m_icon;
};

//! Fades pictures in over two seconds each time its object is shown: the given ones or all below it.
class CrossFadeOnEnable : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QList<QQuickItem*> images MEMBER m_images)

public:
    using SceneComponent::SceneComponent;

protected:
    void onCreated() override { fill(); }
    void onShown() override;

private:
    void fill();
    QList<QQuickItem*> m_images;
};

//! A message that comes up with an animation of its object's player.
class Dialoge : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString message READ message NOTIFY messageChanged)

public:
    using SceneComponent::SceneComponent;
    const QString& message() const { return m_message; }
    Q_INVOKABLE void ShowDialoge(const QString& message);

signals:
    void messageChanged();

private:
    QString m_message;
};
