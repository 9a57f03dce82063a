#pragma once

#include "Host/Scene/SceneComponent.h"

class QQmlComponent;

//! Tells in the log where the loaded scenes lack something: active loaders whose page could not be made.
class FindMissingScripts : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    Q_INVOKABLE void FindMissing() { FindMissingInCurrentScene(); }
    void FindMissingInCurrentScene();
};

//! Lays guide lines over its object each time that is shown, from templates for upright and lying ones.
class CreateGrid : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int cellSize MEMBER cellSize)
    Q_PROPERTY(bool createWidthGuider MEMBER createWidthGuider)
    Q_PROPERTY(QQmlComponent* widthObj MEMBER widthObj)
    Q_PROPERTY(int width MEMBER width)
    Q_PROPERTY(bool createHieghtGuider MEMBER createHieghtGuider)
    Q_PROPERTY(QQmlComponent* heightObj MEMBER heightObj)
    Q_PROPERTY(int height MEMBER height)

public:
    using SceneComponent::SceneComponent;
    int cellSize = 10, width = 1080, height = 1920;
    bool createWidthGuider = false, createHieghtGuider = false;
    QQmlComponent* widthObj = nullptr;
    QQmlComponent* heightObj = nullptr;

protected:
    void onShown() override;
    void onHidden() override;

private:
    void lay(QQmlComponent* source, int length, const QString& name, QPointF step);
    std::vector<QPointer<host::SceneObject>> m_lines;
};
