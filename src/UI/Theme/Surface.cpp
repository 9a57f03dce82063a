/*
 * Gathers the properties of plates and buttons into a `SurfaceLook`, which serves both as the
 * picture's key and as all that its painting needs. Each setter goes through `change`, so an equal
 * value neither redraws nor signals.
 */
#include "UI/Theme/Surface.h"

#include <algorithm>
#include <cmath>

PictureItem::Painting Surface::painting() const {
    // The look is captured by value, since the painting may run on a worker after the item has
    // changed or gone.
    return [look = look()](const Format& format) {
        return look.paint(format.pixels, format.margin, format.scale);
    };
}

SurfaceLook Surface::look() const {
    SurfaceLook look;
    look.top = topColor().rgba();
    look.face = color_.rgba();
    look.edge = edgeColor_.rgba();
    look.border = borderColor_.rgba();
    look.pattern = pattern_.rgba();
    look.radius = float(radius_);
    look.edgeHeight = float(edge_);
    look.lipHeight = float(lip_);
    look.borderWidth = float(border_);
    look.elevation = elevation_;
    if (tail_ != NoTail) {
        look.sharpCorner = tail_ == LeftTail ? SurfaceLook::BottomLeft : SurfaceLook::BottomRight;
        look.sharpRadius = 12;
    }
    return look;
}

Block::Block(QQuickItem* parent) : PictureItem(parent) {
    // The face's centre depends on height and press alone, so these two signals cover it.
    connect(this, &QQuickItem::heightChanged, this, &Block::faceCenterChanged);
    connect(this, &Block::pressChanged, this, &Block::faceCenterChanged);
}

void Block::setStyle(Theme::BlockStyle value) {
    if (change(style_, value)) emit styleChanged();
}

void Block::setPress(qreal value) {
    if (change(press_, value)) emit pressChanged();
}

void Block::setElevation(int value) {
    if (change(elevation_, value)) emit elevationChanged();
}

void Block::itemChange(ItemChange change, const ItemChangeData& data) {
    PictureItem::itemChange(change, data);
    if (change != ItemEnabledHasChanged) return;
    redraw();
    // The text and shade colours follow the shown style, which switches with the enabled state
    // though `style_` stays.
    emit styleChanged();
}

qreal Block::edge() const { return 0.09 * height(); }

//! A pressed face leaves 4 units of its edge. An easing that overshoots doesn't lift it off.
qreal Block::sunk() const { return std::max(0.0, edge() - 4) * std::clamp(press_, 0.0, 1.0); }

// Comes to the resting centre plus `sunk()`: at a height of 100 the edge is 9, and the centre goes
// from 45.5 to 50.5 when fully pressed.
qreal Block::faceCenter() const { return (height() - edge() + sunk()) / 2 + sunk() / 2; }

PictureItem::Painting Block::painting() const {
    return [look = look()](const Format& format) {
        return look.paint(format.pixels, format.margin, format.scale);
    };
}

SurfaceLook Block::look() const {
    const BlockColours& colours = this->colours();
    const bool down = press_ > 0.5;
    SurfaceLook look;
    look.top = (down ? colours.face : colours.top).rgba();
    look.face = colours.face.rgba();
    look.edge = colours.edge.rgba();
    look.radius = float(std::min(40.0, 0.32 * height()));
    look.sink = float(sunk());
    // Sink and edge add up to the same height, so the foot of the block stays put: 0 + 9 at rest,
    // 5 + 4 pressed, for a height of 100.
    look.edgeHeight = float(edge()) - look.sink;
    look.elevation = elevation_;
    look.sheen = !down && shownStyle() != Theme::Disabled;
    return look;
}
