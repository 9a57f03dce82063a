#pragma once

#include <QImage>
#include <QRectF>

//! The shadow of a plate: stacked rounded rectangles of deep night, each grown by one step more, moved down.
struct Shadow {
    int layers = 0;
    qreal step = 0;
    qreal alpha = 0;
    qreal drop = 0;

    //! 0 none, 1 buttons and rows, 2 cards, 3 popups and the tab bar.
    static const Shadow& ofLevel(int level);

    //! How far it reaches beyond the plate, in canvas units.
    qreal reach() const { return layers * step + drop; }
    //! Draws the shadow of the plate `box`, in pixels, over an empty premultiplied picture.
    void cast(QImage& picture, QRectF box, qreal radius, qreal scale) const;
};
