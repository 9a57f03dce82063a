#pragma once

#include "Core/Records/User.h"
#include "UI/OwnedCallback.h"

#include <QString>

//! News from outside the page, on a card at the top that can be tapped.
struct NotificationRequest {
    enum class NotificationType : qint32 { Attention = 0, Error = 1, Warning = 2 };

    explicit NotificationRequest(QString title, QString message, double duration = 4.0,
                                 NotificationType type = NotificationType::Attention)
        : Title(std::move(title)), Message(std::move(message)), Duration(duration), Type(type) {}

    //! A picture, such as the sender's portrait, in place of the type's own.
    NotificationRequest& SetIcon(QString icon) {
        Icon = std::move(icon);
        return *this;
    }
    //! Their portrait, in place of the type's own picture.
    NotificationRequest& SetFrom(std::shared_ptr<User> from) {
        From = std::move(from);
        return *this;
    }
    //! News of the same topic take the place of older ones that are shown or still wait.
    NotificationRequest& SetTopic(QString topic) {
        Topic = std::move(topic);
        return *this;
    }
    NotificationRequest& SetType(NotificationType type) {
        Type = type;
        return *this;
    }
    NotificationRequest& SetOnClick(OwnedCallback onClick) {
        OnClick = std::move(onClick);
        return *this;
    }
    //! After it has gone, whatever closed it.
    NotificationRequest& SetOnHide(OwnedCallback onHide) {
        OnHide = std::move(onHide);
        return *this;
    }
    NotificationRequest& SetDuration(double seconds) {
        Duration = seconds;
        return *this;
    }

    QString Title;
    QString Message;
    double Duration; //!< seconds; 0 stays until it is tapped or closed
    NotificationType Type;
    QString Icon; //!< a Picture's source
    std::shared_ptr<User> From;
    QString Topic; //!< empty for none
    OwnedCallback OnClick, OnHide;
};
