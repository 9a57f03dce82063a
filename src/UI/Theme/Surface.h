#pragma once

#include "UI/Theme/PictureItem.h"
#include "UI/Theme/SurfacePainting.h"
#include "UI/Theme/Theme.h"

//! A plain plate: the base of cards, rows, pills, inputs and bubbles.
//!
//! Use it wherever a rounded Rectangle would do: it is drawn once and its shadow comes with it.
class Surface : public PictureItem {
    Q_OBJECT
    QML_ELEMENT
    //! The face's colour; with `topColor` it runs from that one at the top to this one at the middle.
    Q_PROPERTY(QColor color READ color WRITE setColor NOTIFY changed)
    Q_PROPERTY(QColor topColor READ topColor WRITE setTopColor NOTIFY changed)
    Q_PROPERTY(qreal radius READ radius WRITE setRadius NOTIFY changed)
    //! The lower edge, which is part of the item's height.
    Q_PROPERTY(QColor edgeColor READ edgeColor WRITE setEdgeColor NOTIFY changed)
    Q_PROPERTY(qreal edge READ edge WRITE setEdge NOTIFY changed)
    //! The same at the top: a line of light.
    Q_PROPERTY(qreal lip READ lip WRITE setLip NOTIFY changed)
    Q_PROPERTY(QColor borderColor READ borderColor WRITE setBorderColor NOTIFY changed)
    Q_PROPERTY(qreal border READ border WRITE setBorder NOTIFY changed)
    //! 0 none, 1 buttons and rows, 2 cards, 3 popups and the tab bar. The shadow lies outside the item.
    Q_PROPERTY(int elevation READ elevation WRITE setElevation NOTIFY changed)
    //! Colour of the star pattern over the face; transparent for none.
    Q_PROPERTY(QColor pattern READ pattern WRITE setPattern NOTIFY changed)
    //! One lower corner with a radius of 12, as speech bubbles have.
    Q_PROPERTY(Tail tail READ tail WRITE setTail NOTIFY changed)

public:
    enum Tail { NoTail, LeftTail, RightTail };
    Q_ENUM(Tail)

    using PictureItem::PictureItem;

    QColor color() const { return color_; }
    void setColor(const QColor& value) { set(color_, value); }
    QColor topColor() const { return topColor_.isValid() ? topColor_ : color_; }
    void setTopColor(const QColor& value) { set(topColor_, value); }
    qreal radius() const { return radius_; }
    void setRadius(qreal value) { set(radius_, value); }
    QColor edgeColor() const { return edgeColor_; }
    void setEdgeColor(const QColor& value) { set(edgeColor_, value); }
    qreal edge() const { return edge_; }
    void setEdge(qreal value) { set(edge_, value); }
    qreal lip() const { return lip_; }
    void setLip(qreal value) { set(lip_, value); }
    QColor borderColor() const { return borderColor_; }
    void setBorderColor(const QColor& value) { set(borderColor_, value); }
    qreal border() const { return border_; }
    void setBorder(qreal value) { set(border_, value); }
    int elevation() const { return elevation_; }
    void setElevation(int value) { set(elevation_, value); }
    QColor pattern() const { return pattern_; }
    void setPattern(const QColor& value) { set(pattern_, value); }
    Tail tail() const { return tail_; }
    void setTail(Tail value) { set(tail_, value); }

signals:
    void changed();

protected:
    QByteArray pictureKey() const override { return 's' + look().bytes(); }
    Painting painting() const override;
    qreal overhang() const override { return look().shadowReach(); }
    bool hasPlainMiddle() const override { return pattern_.alpha() == 0; }

private:
    template <class T>
    void set(T& member, const T& value) {
        if (change(member, value)) emit changed();
    }
    SurfaceLook look() const;

    QColor color_ = Qt::transparent;
    QColor topColor_;
    QColor edgeColor_ = Qt::transparent;
    QColor borderColor_ = Qt::transparent;
    QColor pattern_ = Qt::transparent;
    qreal radius_ = 0;
    qreal edge_ = 0;
    qreal lip_ = 0;
    qreal border_ = 0;
    int elevation_ = 0;
    Tail tail_ = NoTail;
};

//! The body of all buttons: a plate of one of the button styles that goes down when pressed.
//! It looks disabled while it is.
class Block : public PictureItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(Theme::BlockStyle style READ style WRITE setStyle NOTIFY styleChanged)
    //! Colours of what stands on the block, and of the copy under it that gives it depth.
    Q_PROPERTY(QColor textColor READ textColor NOTIFY styleChanged)
    Q_PROPERTY(QColor shadeColor READ shadeColor NOTIFY styleChanged)
    Q_PROPERTY(int shadeDepth READ shadeDepth NOTIFY styleChanged)
    //! 0 up, 1 pressed down.
    Q_PROPERTY(qreal press READ press WRITE setPress NOTIFY pressChanged)
    //! 1 throws the shadow of a button, 0 none.
    Q_PROPERTY(int elevation READ elevation WRITE setElevation NOTIFY elevationChanged)
    //! Where the face's middle lies below the item's top; contents centre on it and move with the face.
    Q_PROPERTY(qreal faceCenter READ faceCenter NOTIFY faceCenterChanged)

public:
    explicit Block(QQuickItem* parent = nullptr);

    Theme::BlockStyle style() const { return style_; }
    void setStyle(Theme::BlockStyle value);
    QColor textColor() const { return colours().text; }
    QColor shadeColor() const { return colours().shade; }
    int shadeDepth() const { return colours().shade.value() > 128 ? 2 : 3; }
    qreal press() const { return press_; }
    void setPress(qreal value);
    int elevation() const { return elevation_; }
    void setElevation(int value);
    qreal faceCenter() const;

signals:
    void styleChanged();
    void pressChanged();
    void elevationChanged();
    void faceCenterChanged();

protected:
    QByteArray pictureKey() const override { return 'b' + look().bytes(); }
    Painting painting() const override;
    qreal overhang() const override { return look().shadowReach(); }

private:
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    Theme::BlockStyle shownStyle() const { return isEnabled() ? style_ : Theme::Disabled; }
    const BlockColours& colours() const { return Theme::colours(shownStyle()); }
    SurfaceLook look() const;
    qreal edge() const;
    qreal sunk() const;

    Theme::BlockStyle style_ = Theme::Purple;
    qreal press_ = 0;
    int elevation_ = 1;
};
