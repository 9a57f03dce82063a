#pragma once

#include <QLatin1StringView>

//! Where people reach the makers. These are settings of the build: a release sets its own.
namespace ContactAddresses {
inline constexpr QLatin1StringView SupportPage("https://velk.example/support");
inline constexpr QLatin1StringView Phone("+982100000000");
inline constexpr QLatin1StringView Email("support@velk.example");
inline constexpr QLatin1StringView HelpEmail("help@velk.example");
inline constexpr QLatin1StringView Site("https://velk.example");
inline constexpr QLatin1StringView Telegram("https://telegram.velk.example");
inline constexpr QLatin1StringView Eitaa("https://eitaa.velk.example");
inline constexpr QLatin1StringView Whatsapp("https://whatsapp.velk.example");
inline constexpr QLatin1StringView Instagram("https://instagram.velk.example");
inline constexpr QLatin1StringView Aparat("https://aparat.velk.example");
inline constexpr QLatin1StringView Bale("https://bale.velk.example");
inline constexpr QLatin1StringView Facebook("https://facebook.velk.example");
inline constexpr QLatin1StringView Gap("https://gap.velk.example");
inline constexpr QLatin1StringView Linkedin("https://linkedin.velk.example");
inline constexpr QLatin1StringView Rubika("https://rubika.velk.example");
inline constexpr QLatin1StringView Youtube("https://youtube.velk.example");
} // namespace ContactAddresses
