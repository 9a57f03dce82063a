#pragma once

#include <QByteArray>

namespace records {

//! What a decoder needs of a PNG or JPEG file that anybody may have made: a PNG comes back without texts and
//! the like. Empty when it would keep the decoder busy for long or fill the memory, as a PNG of more pixels
//! than `mostPixels` may. Whether it is a whole picture is left to the decoder, and so are all other kinds of
//! files.
QByteArray pictureOnly(const QByteArray& file, quint64 mostPixels);

} // namespace records
