#pragma once

#include "Host/Scene/SceneComponent.h"

//! The support's tab of the main menu: its page on the web, the chat, and the user's tickets.
class SupportPanel : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! Guests have no tickets.
    Q_PROPERTY(bool hasTickets MEMBER m_hasTickets NOTIFY changed)
    //! Its page has an address.
    Q_PROPERTY(bool hasPage READ hasPage NOTIFY changed)

public:
    using SceneComponent::SceneComponent;

    static bool hasPage();

    Q_INVOKABLE void supportButtonClick();
    Q_INVOKABLE void openChat();
    Q_INVOKABLE void openTickets();

signals:
    void changed();

protected:
    void onShown() override;

private:
    bool m_hasTickets = false;
};
