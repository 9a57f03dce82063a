#pragma once

#include "UI/Popups/NotificationRequest.h"
#include "UI/Popups/PopupBase.h"

//! A card that slides down from the top, with a bar that drains while it stays.
class NotificationPopup : public PopupBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString title READ title NOTIFY contentChanged)
    Q_PROPERTY(QString message READ message NOTIFY contentChanged)
    //! A NotificationRequest::NotificationType.
    Q_PROPERTY(int type READ type NOTIFY contentChanged)
    //! The request's own picture; empty for that of the type.
    Q_PROPERTY(QString icon READ icon NOTIFY contentChanged)
    //! Whose portrait to show; null for nobody's.
    Q_PROPERTY(std::shared_ptr<User> from READ from NOTIFY contentChanged)
    Q_PROPERTY(bool hasSender READ hasSender NOTIFY contentChanged)
    //! 1 when it comes, 0 when its time is over.
    Q_PROPERTY(double remaining READ remaining WRITE setRemaining NOTIFY remainingChanged)

public:
    using PopupBase::PopupBase;

    void Setup(const NotificationRequest& request);
    //! Shows newer news in the same place, for the whole of their time.
    void Renew(const NotificationRequest& request);
    bool isLeaving() const { return m_isLeaving; }
    void Show() override;
    void ResetState() override;
    Q_INVOKABLE void tapCard();
    Q_INVOKABLE void tapClose();

    QString title() const { return m_request.Title; }
    QString message() const { return m_request.Message; }
    int type() const { return int(m_request.Type); }
    QString icon() const { return m_request.Icon; }
    const std::shared_ptr<User>& from() const { return m_request.From; }
    bool hasSender() const { return m_request.From != nullptr; }
    const QString& topic() const { return m_request.Topic; }
    double remaining() const { return m_remaining; }
    void setRemaining(double remaining);

signals:
    void remainingChanged();

protected:
    void PlayShowAnimation() override { slideIn({0, -distance}); }
    void PlayHideAnimation() override;

private:
    void startTime();
    static constexpr double distance = 200;

    NotificationRequest m_request{QString(), QString()};
    double m_remaining = 1;
    bool m_isLeaving = false;
    host::RoutineHandle m_autoHide;
    host::TweenHandle progressTween;
};
