#pragma once

#include <QColor>
#include <QImage>

//! Draws the app's own pictures and those in files at the size they are shown.
namespace Artwork {

//! Where a source leads: `ui/back` means the built-in art, anything else is a local file, a resource, or a
//! picture that the source itself holds, see `held`. Empty for addresses on the network; those come through
//! the image cache as files.
QString pathOf(const QString& source);

//! A source that holds the picture itself, for one that has no file. Takes as long as writing a PNG.
QString held(const QImage& picture);
bool isHeld(const QString& path);

//! In pixels; empty if there is no such picture.
QSize sizeOf(const QString& path);

//! The picture as large as fits into `pixels`, in its middle, or so that it covers all of them.
//! Null if there is no such picture or it cannot be read.
QImage draw(const QString& path, QSize pixels, Qt::AspectRatioMode fit = Qt::KeepAspectRatio);

//! As large as it must be to cover all of `pixels`, cut to their middle.
QImage covering(const QImage& picture, QSize pixels);

//! The picture's shape filled with one colour.
QImage tinted(QImage picture, const QColor& colour);

//! One tile of the star pattern, 240 canvas units wide.
QImage patternTile(const QColor& colour, qreal scale);

} // namespace Artwork
