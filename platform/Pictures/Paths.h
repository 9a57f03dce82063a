#pragma once

#include <QString>

namespace platform {

//! The path under which the server has a picture of the art set: "avatars/default" and the like.
inline QString picturePath(const QString& art) { return QStringLiteral("staticimage/%1.png").arg(art); }
//! Everybody may wear the first of the portraits.
inline constexpr int FreePortraits = 6;
//! The support's own face, which is no longer sold. Who has bought it keeps it.
inline constexpr int SupportPortrait = 9;
//! A portrait by its number.
inline QString portraitPath(int number) {
    return picturePath(QStringLiteral("avatars/avatar-%1").arg(number, 2, 10, QLatin1Char('0')));
}

} // namespace platform
