#pragma once

#include "UI/Theme/PictureItem.h"

//! A picture of the art set, or a local file, drawn at exactly the size it has on the screen. One that is
//! turned needs `antialiasing`, else its edges are jagged.
class Picture : public PictureItem {
    Q_OBJECT
    QML_ELEMENT
    //! A name such as `ui/back` or `games/hokm`, or the URL or path of a local file. Nothing is ever fetched.
    Q_PROPERTY(QString source READ source WRITE setSource NOTIFY sourceChanged)
    //! Fills the shape with one colour, for icons; transparent leaves the picture's own colours.
    Q_PROPERTY(QColor tint READ tint WRITE setTint NOTIFY tintChanged)
    //! Swaps left and right.
    Q_PROPERTY(bool mirror READ mirror WRITE setMirror NOTIFY mirrorChanged)
    //! Fill the item and cut what is too much, instead of fitting in.
    Q_PROPERTY(bool crop READ crop WRITE setCrop NOTIFY cropChanged)
    //! Corner radius that cuts the picture.
    Q_PROPERTY(qreal radius READ radius WRITE setRadius NOTIFY radiusChanged)
    //! For large art that may come a moment after its page: drawn on a worker thread. Set it once.
    Q_PROPERTY(bool later MEMBER later_)

public:
    using PictureItem::PictureItem;

    QString source() const { return source_; }
    void setSource(const QString& value);
    QColor tint() const { return tint_; }
    void setTint(const QColor& value);
    bool mirror() const { return mirror_; }
    void setMirror(bool value);
    bool crop() const { return crop_; }
    void setCrop(bool value);
    qreal radius() const { return radius_; }
    void setRadius(qreal value);

signals:
    void sourceChanged();
    void tintChanged();
    void mirrorChanged();
    void cropChanged();
    void radiusChanged();

protected:
    QByteArray pictureKey() const override;
    Painting painting() const override;
    bool drawsInBackground() const override;
    qreal overhang() const override { return antialiasing() ? 1 : 0; }

private:
    QString source_;
    QColor tint_ = Qt::transparent;
    bool mirror_ = false;
    bool crop_ = false;
    qreal radius_ = 0;
    bool later_ = false;
};

//! A round portrait with its ring. Shows the default face while a picture loads and where there is none.
class Portrait : public PictureItem {
    Q_OBJECT
    QML_ELEMENT
    //! As in Picture.
    Q_PROPERTY(QString source READ source WRITE setSource NOTIFY sourceChanged)
    Q_PROPERTY(QColor ringColor READ ringColor WRITE setRingColor NOTIFY ringColorChanged)

public:
    using PictureItem::PictureItem;

    QString source() const { return source_; }
    void setSource(const QString& value);
    QColor ringColor() const { return ringColor_; }
    void setRingColor(const QColor& value);
    //! A picture at hand, shown in place of `source`; a null one takes it away.
    const QImage& picture() const { return picture_; }
    void setPicture(const QImage& picture);

signals:
    void sourceChanged();
    void ringColorChanged();

protected:
    QByteArray pictureKey() const override;
    Painting painting() const override { return paintingOf(source_, picture_); }
    bool drawsInBackground() const override;
    Painting meanwhile() const override { return paintingOf({}, {}); }
    qreal overhang() const override;

private:
    Painting paintingOf(const QString& source, const QImage& given) const;

    QString source_;
    QImage picture_;
    QColor ringColor_{0xF5, 0xB3, 0x2E};
};

//! The time left for a turn: an arc from the top anticlockwise, on a dark band 14 wide. Lies around a
//! portrait.
class TurnRing : public PictureItem {
    Q_OBJECT
    QML_ELEMENT
    //! 1 all of the time, 0 none; rounded up to what the eye can tell.
    Q_PROPERTY(qreal remaining READ remaining WRITE setRemaining NOTIFY remainingChanged)

public:
    using PictureItem::PictureItem;

    qreal remaining() const { return remaining_; }
    void setRemaining(qreal value);

signals:
    void remainingChanged();

protected:
    QByteArray pictureKey() const override { return {}; }
    Painting painting() const override;

private:
    qreal remaining_ = 1;
};

//! The night ground that lies under every screen: gradient, glow at the top and star pattern in one picture.
//! A second one may cover what scrolls below a page's header: it shows the upper part of the page's ground
//! and fades out at its lower end.
class Ground : public PictureItem {
    Q_OBJECT
    QML_ELEMENT
    //! Height of the whole ground of which this is the upper part; 0 for a ground of its own.
    Q_PROPERTY(qreal wholeHeight READ wholeHeight WRITE setWholeHeight NOTIFY shapeChanged)
    //! How much of the lower end fades out.
    Q_PROPERTY(qreal fade READ fade WRITE setFade NOTIFY shapeChanged)

public:
    using PictureItem::PictureItem;

    qreal wholeHeight() const { return wholeHeight_; }
    void setWholeHeight(qreal height);
    qreal fade() const { return fade_; }
    void setFade(qreal fade);

signals:
    void shapeChanged();

protected:
    QByteArray pictureKey() const override;
    Painting painting() const override;

private:
    qreal wholeHeight_ = 0, fade_ = 0;
};
