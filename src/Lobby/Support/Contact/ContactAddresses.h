#pragma once

#include <QLatin1StringView>

//! Where people reach the makers. A release sets its own; what is empty is not set up yet, and the buttons
//! say so.
namespace ContactAddresses {
inline constinit QLatin1StringView SupportPage, Phone, Email, HelpEmail, Site;
inline constinit QLatin1StringView Telegram, Eitaa, Whatsapp, Instagram, Aparat, Bale, Facebook, Gap,
    Linkedin, Rubika, Youtube;

//! Opens a link to an address, by default the address itself.
void open(QLatin1StringView address, const QString& link = {});
} // namespace ContactAddresses
