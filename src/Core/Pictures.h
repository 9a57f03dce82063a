#pragma once

#include <QByteArray>
#include <QImage>

namespace Utility {

//! The picture in the bytes of a PNG or JPEG file; a null image when they hold none, or one too large to
//! keep.
QImage ByteToTexture(const QByteArray& bytes);

} // namespace Utility
