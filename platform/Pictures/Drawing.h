#pragma once

#include <QImage>
#include <QString>

namespace platform {

//! A picture of the art set, at its own size. Null when there is none of that name.
QImage drawArt(const QString& folder, const QString& name);
//! The wide picture over a game's information: its pieces strewn over a coloured ground. `game` is the name
//! of the game's icon. Null for an unknown one.
QImage drawBanner(const QString& game);
//! The picture of a message: what it is about stands in the middle. Null for an unknown subject.
QImage drawPoster(const QString& subject);

//! Any of these, by the folder and name that the server serves it under.
QImage drawPicture(const QString& folder, const QString& name);
//! Whether there is one, told without drawing it.
bool isPicture(const QString& folder, const QString& name);

} // namespace platform
