#pragma once

#include "Core/Records/User.h"
#include "UI/Panels/PanelBase.h"

#include <QCoro/QCoroTask>

#include <functional>

//! What the panels have in common that sign another account in: one request at a time, and the way from there
//! to the loading panel.
class SignInPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the base of the login panels")
    //! A request is on its way.
    Q_PROPERTY(bool busy READ busy NOTIFY busyChanged)
    //! What went wrong last, for the user.
    Q_PROPERTY(QString error READ error NOTIFY errorChanged)

public:
    using PanelBase::PanelBase;
    bool busy() const { return m_busy; }
    QString error() const { return m_error; }

    //! Where those go who don't sign in.
    static PanelType wayBack();
    void BackButtonClick() override;

signals:
    void busyChanged();
    void errorChanged();

protected:
    //! However the page goes away: whoever has not signed in is the user of before again.
    void onHidden() override;
    //! Runs `work` unless earlier work is under way.
    void request(std::function<QCoro::Task<>()> work);
    void setError(const QString& error);
    //! Makes a new record with this device's id the signed-in user, for as long as the page is shown.
    static std::shared_ptr<User> startAttempt();
    //! The same with the latest attempt's record, on the page that goes on with it.
    static void resumeAttempt();
    //! Loads the account; a new one chooses picture and name first. Then the app starts anew with it.
    QCoro::Task<> ActionAfterVerify();
    //! Whether Return or the keypad's Enter went down this frame.
    static bool wasReturnPressed();

private:
    void setBusy(bool busy);

    bool m_busy = false;
    QString m_error;
};
