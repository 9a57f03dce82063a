#pragma once

#include "UI/Theme/PictureItem.h"

//! For QML: `PicturesAhead.draw(page)` once a hidden page has been made.
class PicturesAhead : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    using QObject::QObject;
    Q_INVOKABLE static void draw(QQuickItem* page) { PictureItem::drawAhead(page); }
};
