#pragma once

#include "Host/Scene/SceneComponent.h"

//! Keeps pictures of the screen in the app's data folder: by a key, or by three fingers put down at once.
class ScreenshotHandler : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString folderName MEMBER folderName)
    Q_PROPERTY(int screenshotKey MEMBER screenshotKey)

public:
    using SceneComponent::SceneComponent;
    Q_INVOKABLE void TakeGameScreenshot();
    static QString GetSaveDirectoryStatic(const QString& folder);
    QString GetSaveDirectory(const QString& folder) const { return GetSaveDirectoryStatic(folder); }
    bool isCapturing() const { return m_capture.isRunning(); }

    QString folderName = "VelkScreenshots";
    int screenshotKey = Qt::Key_F12;

protected:
    void onCreated() override { cachedSaveDirectory = GetSaveDirectory(folderName); }
    void onFrame() override;

private:
    host::Routine capture();
    void save();

    QString cachedSaveDirectory;
    host::RoutineHandle m_capture;
};
