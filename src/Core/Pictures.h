#pragma once

#include <QByteArray>
#include <QImage>

namespace Utility {

//! The picture in the bytes of a PNG or JPEG file; a null image when they hold none, or one too large to
//! keep.
QImage ByteToTexture(const QByteArray& bytes);

//! A sprite, which is a rectangle of a larger picture, as a picture of its own in whole pixels.
QImage SpriteToTexture(const QImage& texture, const QRectF& sprite);

} // namespace Utility
