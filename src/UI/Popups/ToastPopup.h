#pragma once

#include "UI/Popups/PopupBase.h"
#include "UI/Popups/ToastRequest.h"

//! A short message that slides in from the side and goes by itself.
class ToastPopup : public PopupBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString message READ message NOTIFY contentChanged)
    //! A ToastType.
    Q_PROPERTY(int type READ type NOTIFY contentChanged)
    //! The request's own picture; empty for that of the type.
    Q_PROPERTY(QString icon READ icon NOTIFY contentChanged)

public:
    using PopupBase::PopupBase;

    void Setup(const ToastRequest& request);
    void Show() override;
    void ResetState() override;

    QString message() const { return m_request.Message; }
    int type() const { return int(m_request.Type); }
    QString icon() const { return m_request.CustomIcon; }

protected:
    void PlayShowAnimation() override { slideIn({distance, 0}); }
    void PlayHideAnimation() override { slideOut({distance, 0}); }

private:
    static constexpr double distance = 300;

    ToastRequest m_request{QString(), 0};
    host::RoutineHandle m_autoHide;
};
