#pragma once

#include "Host/Scene/SceneComponent.h"

#include <QPointer>

namespace Network {
class SocketService;
struct ReliableDropReport;
} // namespace Network

//! What the user is told about the connection: that it is lost or coming back, for a moment that it is there
//! again, and that messages did not arrive.
class SocketStatus : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool shown READ shown NOTIFY changed)
    Q_PROPERTY(Kind kind READ kind NOTIFY changed)
    //! Stays as it was while nothing is shown, so that it can fade.
    Q_PROPERTY(QString text READ text NOTIFY changed)

public:
    enum Kind { None, Connecting, Reconnecting, Connected, MessagesLost };
    Q_ENUM(Kind)

    using SceneComponent::SceneComponent;

    bool shown() const { return m_kind != None; }
    Kind kind() const { return m_kind; }
    QString text() const { return m_text; }

signals:
    void changed();

protected:
    void onCreated() override;
    void onFrame() override;

private:
    Kind currentKind();
    void noteLost(const Network::ReliableDropReport& report);

    QPointer<Network::SocketService> m_service;
    Kind m_kind = None;
    QString m_text;
    bool m_wasLost = false;
    // Until when, in seconds of SocketTime
    double m_connectedUntil = 0;
    double m_lostUntil = 0;
};
