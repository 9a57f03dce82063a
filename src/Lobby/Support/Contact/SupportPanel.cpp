/*
 * Decides whether the support tab offers tickets, and opens the web page, the chat or the ticket
 * list. onShown() works out the first anew at each showing, so a change of user counts from the
 * next one.
 */
#include "Lobby/Support/Contact/SupportPanel.h"

#include "Core/App/VelkManager.h"
#include "Lobby/Support/Contact/ContactAddresses.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Sound/SoundManager.h"

void SupportPanel::onShown() {
    const auto user = VelkManager::Instance()->userData->user;
    // Nobody signed in counts like a guest.
    m_hasTickets = user && user->typeUser != TypeUser::GuestUser;
    emit changed();
}

bool SupportPanel::hasPage() { return !ContactAddresses::SupportPage.isEmpty(); }

void SupportPanel::supportButtonClick() {
    ContactAddresses::open(ContactAddresses::SupportPage);
    SoundManager::playEffect(SoundType::ButtonClick);
}

void SupportPanel::openChat() {
    neighbours::showOnTop(PanelType::Panel_Support);
    SoundManager::playEffect(SoundType::ButtonClick);
}

void SupportPanel::openTickets() {
    neighbours::show(PanelType::PanelListTicket);
    SoundManager::playEffect(SoundType::ButtonClick);
}
