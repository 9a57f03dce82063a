#pragma once

#include "Host/Scene/SceneComponent.h"

//! What a bug report needs to name a moment of play: server time, user and room. GameInformationLine.qml
//! shows it and copies it at a tap.
class GameInformationForDebug : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString utcNow READ utcNow NOTIFY changed)
    //! Empty when nobody is signed in, and when no room is being played.
    Q_PROPERTY(QString userId READ userId NOTIFY changed)
    Q_PROPERTY(QString roomId READ roomId NOTIFY changed)

public:
    static constexpr double UpdateInterval = 0.3;

    using SceneComponent::SceneComponent;
    QString utcNow() const { return m_utcNow; }
    QString userId() const { return m_userId; }
    QString roomId() const { return m_roomId; }
    Q_INVOKABLE void copy();

signals:
    void changed();

protected:
    void onFrame() override;

private:
    void update();

    double m_timer = 0;
    QString m_utcNow = "", m_userId, m_roomId;
};
