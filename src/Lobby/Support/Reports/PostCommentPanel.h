#pragma once

#include "Core/Records/Support.h"
#include "Host/Scene/SceneComponent.h"

#include <QCoro/QCoroTask>
#include <QQmlComponent>

//! The form in which users say what they miss. Each opening is an object of its own, which goes when it is
//! closed.
class PostCommentPanel : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString postCommentDescriptionInputField MEMBER m_description NOTIFY changed)
    Q_PROPERTY(QString postCommentContactInputField MEMBER m_contact NOTIFY changed)
    Q_PROPERTY(Outcome outcome MEMBER m_outcome NOTIFY changed)
    Q_PROPERTY(bool isSending MEMBER m_isSending NOTIFY changed)

public:
    enum Outcome { Open, Sent, Failed };
    Q_ENUM(Outcome)

    using SceneComponent::SceneComponent;

    Q_INVOKABLE void PostCommentSendButtonClick();
    //! Background, close, and the last button of both outcomes.
    Q_INVOKABLE void close();

signals:
    void changed();

protected:
    void onShown() override;

private:
    QCoro::Task<> send();

    ReportBug reportBug;
    QString m_description, m_contact;
    Outcome m_outcome = Open;
    bool m_isSending = false;
};

//! Hands the form's template to those who open it.
class PostCommentTemplate : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQmlComponent* form MEMBER form)

public:
    using SceneComponent::SceneComponent;
    QQmlComponent* form = nullptr;

protected:
    void onStarted() override;
};
