#pragma once

#include "Core/Records/Model/Social.h"
#include "Host/Scene/SceneComponent.h"

//! A message in one line, for lists that have no room for bubbles.
class ChatMessageItem : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString messageText MEMBER messageText NOTIFY changed)
    //! Hour and minute on this device.
    Q_PROPERTY(QString timeText MEMBER timeText NOTIFY changed)

public:
    using SceneComponent::SceneComponent;

    void Setup(const Velk::Model::Social::MessageDto& data);

    QString messageText, timeText;
    Velk::Model::Social::MessageDto message;

signals:
    void changed();
};
