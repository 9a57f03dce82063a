#pragma once

#include "Host/Tasks/Cancellation.h"
#include "Network/Api/WebApi/ApiResult.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Panels/PanelBase.h"

//! Where a new user enters the code of the friend who invited them.
class UserProfileReferralCodePanel : public PanelBase, public AwaitedPanel {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString code READ code WRITE setCode NOTIFY codeChanged)
    //! What is wrong with the code; empty for nothing.
    Q_PROPERTY(QString message READ message NOTIFY messageChanged)
    Q_PROPERTY(bool isBusy READ isBusy NOTIFY isBusyChanged)

public:
    using PanelBase::PanelBase;

    void setDoneCallback(std::function<void()> callback) override { closedCallback = std::move(callback); }
    void SetButtonClickSetCallback(std::function<void()> callback) { closedCallback = std::move(callback); }
    Q_INVOKABLE void ConfirmButton();
    Q_INVOKABLE void CancelButton();
    void BackButtonClick() override { CancelButton(); }
    bool AllowHardwareBack() const override { return true; }

    const QString& code() const { return m_code; }
    void setCode(const QString& code);
    const QString& message() const { return m_message; }
    bool isBusy() const { return requestInFlight; }

    std::function<void()> closedCallback;

signals:
    void codeChanged();
    void messageChanged();
    void isBusyChanged();

protected:
    void onShown() override;
    void onHidden() override;

private:
    QCoro::Task<> confirm();
    void HandleFailure(const ApiOutcome& result);
    void showMessage(const QString& message);
    void setBusy(bool busy);
    void close();

    host::CancellationSource applyCts;
    QString m_code, m_message;
    bool requestInFlight = false;
};
