#pragma once

#include "UI/Panels/PanelBase.h"

struct LocalData;

//! Asks, after enough games, whether the user likes the app, and sends those who do to its page in the
//! market. Put off, it comes back after ever more games; declined or done, never again.
class RateUsPopup : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isAsking READ isAsking NOTIFY changed)
    Q_PROPERTY(bool isInviting READ isInviting NOTIFY changed)

public:
    using PanelBase::PanelBase;

    //! When the question is due, it comes in its turn.
    void CheckShowRateUsPopup();
    static bool isDue(const LocalData& local);

    Q_INVOKABLE void AskFeelingYesButtonClick();
    Q_INVOKABLE void AskFeelingNoButtonClick();
    Q_INVOKABLE void AskFeelingBackgroundButtonClick() { putOff(); }
    Q_INVOKABLE void MoveToMarketYesButtonClick();
    Q_INVOKABLE void MoveToMarketLaterButtonClick() { putOff(); }
    Q_INVOKABLE void MoveToMarketNoButtonClick() { decline(); }
    Q_INVOKABLE void MoveToMarketBackgroundButtonClick() { putOff(); }

    //! Only while it asks something: hidden, it leaves the key to the menu.
    bool AllowHardwareBack() const override { return m_page != Closed; }
    void BackButtonClick() override { putOff(); }

    bool isAsking() const { return m_page == Asking; }
    bool isInviting() const { return m_page == Inviting; }

signals:
    void changed();

protected:
    //! Left unanswered, it waits for its turn again.
    void onHidden() override { show(Closed); }

private:
    enum Page { Closed, Asking, Inviting };
    void show(Page page);
    host::Routine askInTurn();
    void putOff();
    void decline();

    Page m_page = Closed;
    host::RoutineHandle m_waiting;
};
