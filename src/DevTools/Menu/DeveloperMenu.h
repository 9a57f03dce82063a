#pragma once

#include "Host/Scene/SceneComponent.h"

//! Opens and closes the developers' screens, in debug builds and where VELK_DEVELOPER is set: F2 on a
//! desktop, four fingers at once on a phone. The back key leaves a screen, then the menu.
class DeveloperMenu : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool open READ isOpen WRITE setOpen NOTIFY changed)
    //! What there is: title, detail, icon, file, isFull.
    Q_PROPERTY(QVariantList screens READ screens CONSTANT)
    //! The QML file of the screen that is shown; empty for the list.
    Q_PROPERTY(QString screen READ screen WRITE setScreen NOTIFY changed)

public:
    using SceneComponent::SceneComponent;

    bool isOpen() const { return m_open; }
    void setOpen(bool open);
    static QVariantList screens();
    QString screen() const { return m_screen; }
    void setScreen(const QString& screen);
    Q_INVOKABLE void back();

signals:
    void changed();

protected:
    void onCreated() override;
    void onStarted() override;
    void onFrame() override;

private:
    bool m_open = false;
    QString m_screen;
};
