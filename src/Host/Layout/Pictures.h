#pragma once

#include <QByteArray>
#include <QImage>
#include <QSize>

class QQuickWindow;

//! Pictures as data. To show one, Qt Quick's Image keeps aspect by `fillMode`; QImage crops by `copy(rect)`.
namespace host {

//! A PNG or JPEG in its own size, or stretched to `size`. Null for anything else, for broken data and
//! for a picture beyond QImageReader's limit of memory.
QImage decodePicture(const QByteArray& data, QSize size = {});

//! The picture as a PNG file's content; empty when there is no picture.
QByteArray encodePng(const QImage& picture);

//! What the window shows, in device pixels.
QImage captureScreen(QQuickWindow& window);

} // namespace host
