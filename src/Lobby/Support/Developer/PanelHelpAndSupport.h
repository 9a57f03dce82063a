#pragma once

#include "Host/Scene/SceneComponent.h"

//! Opens a prepared e-mail to the support. No page of the users has it.
class PanelHelpAndSupport : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    struct MailDelivery {
        bool failed = false, cancelled = false;
    };

    using SceneComponent::SceneComponent;

    Q_INVOKABLE void AskQuestion();
    //! Subject and body go into the link as they are: see MyEscapeURL.
    static void SendMail(const QString& email, const QString& subject, const QString& body);
    static QString MyEscapeURL(const QString& url);
    static void MailDeliveryComplete(const MailDelivery& delivery);
};
