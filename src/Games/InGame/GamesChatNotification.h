#pragma once

#include "Core/Records/Message.h"
#include "Games/InGame/ChatInAllGames.h"
#include "Host/Scene/Ref.h"

#include <QQmlComponent>

//! Shows what others have just said as short notices over the board, two at most.
class GamesChatNotification : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! Makes a notice: a scene object with a ChatInAllGames.
    Q_PROPERTY(QQmlComponent* notice MEMBER m_notice)
    Q_PROPERTY(QQuickItem* container MEMBER m_container)

public:
    using SceneComponent::SceneComponent;

    void CreateNotif(const Message& message);
    //! The line that a notice shows.
    static QString Compose(const QString& name, const QString& preview);

private:
    QQmlComponent* m_notice = nullptr;
    QQuickItem* m_container = nullptr;
    std::vector<host::Ref<ChatInAllGames>> Notifs; //!< oldest first
};
