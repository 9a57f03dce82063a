/*
 * Answers the buttons of the contact page. Those with an address end in open(), which hands
 * address and link to ContactAddresses and then plays the click. An address that is still empty
 * thus gives a toast, without a check in each handler. Back and support lead to the main menu
 * instead, the latter to its support tab.
 */
#include "Lobby/Support/Contact/ContactPanel.h"

#include "Core/App/VelkManager.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Lobby/Support/Contact/ContactAddresses.h"
#include "UI/Panels/UiManager.h"
#include "UI/Sound/SoundManager.h"

#include <QUrl>

using namespace Qt::StringLiterals;

void ContactPanel::open(QLatin1StringView address, const QString& link) {
    ContactAddresses::open(address, link);
    SoundManager::playEffect(SoundType::ButtonClick);
}

void ContactPanel::DiscordButtonClick() { SoundManager::playEffect(SoundType::ButtonClick); }
void ContactPanel::TiktokButtonClick() { SoundManager::playEffect(SoundType::ButtonClick); }
void ContactPanel::TwitterButtonClick() { SoundManager::playEffect(SoundType::ButtonClick); }

void ContactPanel::BackButtonClick() {
    object()->setActive(false);
    uiManager->ShowPanel(PanelType::PanelMainMenu20);
    SoundManager::playEffect(SoundType::BackButton);
}

void ContactPanel::SupportButtonClick() {
    uiManager->ShowPanel(PanelType::PanelMainMenu20);
    // The tab is chosen after the menu was asked for. When the manager has no such panel, the menu
    // is shown without a choice of tab.
    if (auto* menu = uiManager->panel<MainMenuPanel>(PanelType::PanelMainMenu20))
        menu->selectTab(MainMenuPanel::Support);
    object()->setActive(false);
    SoundManager::playEffect(SoundType::ButtonClick);
}

//! The support sees from the subject who writes.
void ContactPanel::EmailButtonClick() {
    // A copy of the shared pointer, so that the user lives on while known refers to it. Without a
    // user, nobody lends its default values and the mail can still be written.
    const auto user = VelkManager::Instance()->userData->user;
    const User nobody;
    const User& known = user ? *user : nobody;
    // What users typed could hold "&" or "#" and end the subject early, so "a&b" goes in as a%26b.
    // The "@" of an e-mail address stays readable.
    const auto escaped = [](const QString& text) {
        return QString::fromLatin1(QUrl::toPercentEncoding(text, "@"));
    };
    // The bare address goes along because the link is not empty even when the address is.
    open(ContactAddresses::Email, u"mailto:"_s + ContactAddresses::Email + u"?subject=userid:"_s +
                                      QString::number(known.Id) + u"%20username:"_s +
                                      escaped(known.Username) + u"%20phone:"_s + escaped(known.PhoneNumber) +
                                      u"%20email|"_s + escaped(known.Email) + u"&body=Hi%20Velk"_s);
}

void ContactPanel::PhoneButtonClick() { open(ContactAddresses::Phone, u"tel:"_s + ContactAddresses::Phone); }
void ContactPanel::TelegramButtonClick() { open(ContactAddresses::Telegram); }
void ContactPanel::EitaButtonClick() { open(ContactAddresses::Eitaa); }
void ContactPanel::SiteButtonClick() { open(ContactAddresses::Site); }
void ContactPanel::WhatsappButtonClick() { open(ContactAddresses::Whatsapp); }
void ContactPanel::InstagramButtonClick() { open(ContactAddresses::Instagram); }
void ContactPanel::AparatButtonClick() { open(ContactAddresses::Aparat); }
void ContactPanel::BaleButtonClick() { open(ContactAddresses::Bale); }
void ContactPanel::FacebookButtonClick() { open(ContactAddresses::Facebook); }
void ContactPanel::GapButtonClick() { open(ContactAddresses::Gap); }
void ContactPanel::LinkedinButtonClick() { open(ContactAddresses::Linkedin); }
void ContactPanel::RubikaButtonClick() { open(ContactAddresses::Rubika); }
void ContactPanel::YoutubeButtonClick() { open(ContactAddresses::Youtube); }
