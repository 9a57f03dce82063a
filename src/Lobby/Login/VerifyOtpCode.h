#pragma once

#include "Lobby/Login/SignInPanel.h"

#include <QColor>

//! Takes the one-time code that was sent, and signs in with it. A new code can be asked for when the time of
//! the present one has run down; that time is kept with the user, so it goes on while the panel is away.
class VerifyOtpCode : public SignInPanel {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString code READ code WRITE setCode NOTIFY codeChanged)
    Q_PROPERTY(bool canVerify READ canVerify NOTIFY codeChanged)
    //! The phone number or address that the code went to.
    Q_PROPERTY(QString address READ address NOTIFY ticked)
    Q_PROPERTY(QString message READ message NOTIFY messageChanged)
    //! "1:5" for a minute and five seconds; empty when it is over.
    Q_PROPERTY(QString countdown READ countdown NOTIFY ticked)
    Q_PROPERTY(double fill READ fill NOTIFY ticked)
    Q_PROPERTY(QColor countdownColor READ countdownColor NOTIFY ticked)
    Q_PROPERTY(bool canResend READ canResend NOTIFY ticked)

public:
    using SignInPanel::SignInPanel;
    static constexpr int CodeLength = 4;

    Q_INVOKABLE void VerifyCode();
    Q_INVOKABLE void ResendCode();
    void BackButtonClick() override;
    bool AllowHardwareBack() const override { return true; }

    QString code() const { return m_code; }
    void setCode(const QString& code);
    bool canVerify() const { return m_code.size() == CodeLength; }
    QString address() const { return m_address; }
    QString message() const { return m_message; }
    QString countdown() const;
    double fill() const { return m_secondsLeft / 100.0; }
    QColor countdownColor() const;
    bool canResend() const { return m_secondsLeft == 0; }

signals:
    void codeChanged();
    void messageChanged();
    void ticked();

protected:
    void onShown() override;
    void onFrame() override;

private:
    QCoro::Task<> verify();
    QCoro::Task<> resend();
    void setMessage(const QString& message);
    void readClock();

    QString m_code, m_address, m_message;
    int m_secondsLeft = 0; //!< whole seconds, 0 as soon as one or less is left
};
