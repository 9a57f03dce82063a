#pragma once

#include "Lobby/Login/SignInPanel.h"

//! Takes a phone number or e-mail address and has a one-time code sent there.
class OtpPanel : public SignInPanel {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString phone MEMBER phone NOTIFY entriesChanged)
    Q_PROPERTY(QString email MEMBER email NOTIFY entriesChanged)
    //! Which of the two counts.
    Q_PROPERTY(bool byEmail MEMBER byEmail NOTIFY entriesChanged)
    //! The account of now has no address by which its owner could ever return to it.
    Q_PROPERTY(bool losesAccount MEMBER m_losesAccount NOTIFY entriesChanged)

public:
    using SignInPanel::SignInPanel;

    Q_INVOKABLE void SendDataAndGetOtp();
    Q_INVOKABLE void ShowPanelPrivacy();
    Q_INVOKABLE void ShowFirstPanel();
    void BackButtonClick() override { ShowFirstPanel(); }
    bool AllowHardwareBack() const override { return true; }

    QString phone, email;
    bool byEmail = false;

signals:
    void entriesChanged();

protected:
    void onCreated() override;
    void onShown() override;
    void onFrame() override;

private:
    QCoro::Task<> askForCode();

    bool m_losesAccount = false;
};

//! Signs the device in without any address.
class PanelGuest : public SignInPanel {
    Q_OBJECT
    QML_ELEMENT

public:
    using SignInPanel::SignInPanel;
    Q_INVOKABLE void GuestLoginButtonClick();
    bool AllowHardwareBack() const override { return true; }

protected:
    void onShown() override { setError({}); }

private:
    QCoro::Task<> signIn();
};
