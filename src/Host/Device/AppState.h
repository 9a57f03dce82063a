#pragma once

#include <QObject>

class QWindow;

namespace host {

//! Whether the app is in front, in the background or about to end.
class AppState : public QObject {
    Q_OBJECT

public:
    //! Paused means minimised or suspended by the system.
    bool isPaused() const { return m_paused; }
    bool hasFocus() const { return m_focused; }

    //! The window whose minimising pauses the app.
    virtual void setWindow(QWindow* window) = 0;
    //! Ends the app from the event loop, after quitting() was sent.
    virtual void quit() = 0;

signals:
    void pauseChanged(bool paused);
    void focusChanged(bool focused);
    //! The last chance to store something. Sent once, however the app is ended.
    void quitting();

protected:
    //! Send a signal for what changed, and none for what did not.
    void setFocused(bool focused);
    void setPaused(bool paused);
    void setQuitting();

private:
    bool m_paused = false;
    bool m_focused = true;
    bool m_quitting = false;
};

} // namespace host
