#pragma once

#include "Host/Frame/FrameLoop.h"
#include "Host/Scene/Scenes.h"

#include <QQmlEngine>
#include <QQuickWindow>

#include <memory>

namespace host {
class Input;
}

//! The whole app in one window: frame loop, scenes and the base scene. The program and the tests that drive
//! the real app both make one.
class Application : public QObject {
    Q_OBJECT

public:
    //! To be called before the QGuiApplication exists.
    static void prepareProcess();

    explicit Application(host::FrameLoop::Mode mode = host::FrameLoop::Mode::RealTime);
    ~Application() override;

    //! Loads the base scene and shows the window. False when the scene cannot be loaded.
    bool start();

    host::FrameLoop& loop() { return m_loop; }
    host::Scenes& scenes() { return *m_scenes; }
    QQuickWindow& window() { return m_window; }
    QQmlEngine& engine() { return m_engine; }

private:
    void registerScenes();
    void watchAppState();
    void showWindow();
    void fitStage();

    host::FrameLoop m_loop;
    QQmlEngine m_engine;
    QQuickWindow m_window;
    //! The scenes' part of the window: all of it, unless the window is too broad for a phone's pages.
    QQuickItem* m_stage;
    std::unique_ptr<host::Input> m_input;
    std::unique_ptr<host::Scenes> m_scenes;
};
