#pragma once

#include "Core/Records/Api/Auth.h"
#include "Host/Scene/Ref.h"
#include "Network/Api/WebApi/ApiResult.h"
#include "UI/Panels/PanelBase.h"

#include <QCoro/QCoroTask>

#include <functional>

//! Binds an address to the signed-in account: a code is sent there, and proves it when it is entered. A
//! countdown tells when another code may be asked for, then how long this one is good.
class AddressPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the base of the panels for e-mail and phone")
    Q_PROPERTY(QString address MEMBER m_address NOTIFY changed)
    Q_PROPERTY(QString code MEMBER m_code NOTIFY changed)
    Q_PROPERTY(QString addressMessage MEMBER m_addressMessage NOTIFY changed)
    Q_PROPERTY(QString codeMessage MEMBER m_codeMessage NOTIFY changed)
    Q_PROPERTY(bool canSend READ canSend NOTIFY changed)
    //! A code has been sent and may be entered.
    Q_PROPERTY(bool codeOpen MEMBER m_codeOpen NOTIFY changed)
    Q_PROPERTY(bool canVerify READ canVerify NOTIFY changed)
    //! "02:05"; empty without a countdown.
    Q_PROPERTY(QString countdown MEMBER m_countdown NOTIFY changed)
    Q_PROPERTY(double fill MEMBER m_fill NOTIFY changed)
    //! What becomes of the address, in words; hidden at first.
    Q_PROPERTY(host::SceneObject* privacyPanel READ privacyPanel WRITE setPrivacyPanel)

public:
    using PanelBase::PanelBase;

    Q_INVOKABLE void GetOtpButtonClick();
    Q_INVOKABLE void VerifyOtpButtonClick();
    Q_INVOKABLE void OnClickPrivacy();
    Q_INVOKABLE virtual void OnClickClose();
    //! Closes what lies on top first.
    void BackButtonClick() override;
    bool AllowHardwareBack() const override { return true; }

    bool canSend() const { return !requestInFlight && !m_isCooling; }
    host::SceneObject* privacyPanel() const { return m_privacyPanel.get(); }
    void setPrivacyPanel(host::SceneObject* panel) { m_privacyPanel = panel; }
    bool canVerify() const { return m_codeOpen && !requestInFlight; }

    //! Set by whoever opens the panel; runs once the address is bound.
    std::function<void()> VerifyOtpButtonCallBack;

signals:
    void changed();

protected:
    struct Texts {
        const char16_t *invalid, *missing, *badCode, *done;
    };
    virtual const Texts& texts() const = 0;
    //! The address in the form that the server knows; null when it is none.
    virtual QString validated(const QString& address) const = 0;
    virtual QCoro::Task<ApiResult<OtpSendResponse>> send(QString address) = 0;
    virtual QCoro::Task<ApiResult<NoValue>> verify(int code) = 0;
    //! The signed-in user's confirmed address.
    virtual QString User::*member() const = 0;
    //! For events; not every panel has them.
    virtual void tell(const char* /*event*/) const {}

    void onCreated() override;
    void onShown() override;
    void onHidden() override;
    void onFrame() override;

private:
    QCoro::Task<> requestCode(QString address);
    QCoro::Task<> enterCode(int code);
    void ResetOtpUi();
    void readClock();

    QString m_address, m_code, m_addressMessage, m_codeMessage, m_countdown;
    QString m_sentTo; //!< where the code went, whatever the field says by now
    DateTime otpRetryAt, otpVerifyDeadline;
    double m_fill = 0;
    bool requestInFlight = false;
    bool m_codeOpen = false, m_isCooling = false, m_isCounting = false;
    host::Ref<host::SceneObject> m_privacyPanel;
};

class UserProfileUpdateEmailPanel : public AddressPanel {
    Q_OBJECT
    QML_ELEMENT

public:
    using AddressPanel::AddressPanel;

protected:
    const Texts& texts() const override;
    QString validated(const QString& address) const override;
    QCoro::Task<ApiResult<OtpSendResponse>> send(QString address) override;
    QCoro::Task<ApiResult<NoValue>> verify(int code) override;
    QString User::*member() const override { return &User::Email; }
};

class UserProfileUpdatePhoneNumberPanel : public AddressPanel {
    Q_OBJECT
    QML_ELEMENT

public:
    using AddressPanel::AddressPanel;
    void OnClickClose() override;

protected:
    const Texts& texts() const override;
    QString validated(const QString& address) const override;
    QCoro::Task<ApiResult<OtpSendResponse>> send(QString address) override;
    QCoro::Task<ApiResult<NoValue>> verify(int code) override;
    QString User::*member() const override { return &User::PhoneNumber; }
    void tell(const char* event) const override;
};
