#pragma once

#include <QImage>
#include <QQuickItem>

#include <functional>
#include <memory>

//! Base of items that show one picture, drawn once at the exact size in pixels.
//!
//! Equal pictures are drawn once and shared by all items, so a screen of buttons costs a few images and each
//! frame merely copies them. Nothing is drawn while the item is invisible.
class PictureItem : public QQuickItem {
    Q_OBJECT
    QML_ANONYMOUS

public:
    struct Format {
        QSize pixels;    //!< of the whole picture
        int margin = 0;  //!< pixels on every side that lie outside the item
        qreal scale = 1; //!< pixels a canvas unit
        int missing = 0; //!< pixels of the height, for which the middle row is stretched
    };
    //! Draws the picture. May run on another thread, so it holds copies of all it needs.
    using Painting = std::function<QImage(const Format&)>;

    //! Changes a premultiplied picture in place.
    using Finish = std::function<void(QImage&, const Format&)>;

    explicit PictureItem(QQuickItem* parent = nullptr);
    ~PictureItem() override;

    //! What is done to each picture, on the main thread, before this item alone shows it.
    void setFinish(Finish finish);
    //! Does it anew to the present picture.
    void finishAgain();
    //! Draws what a hidden page will show, on workers, so that it opens without a jerk.
    static void drawAhead(const QQuickItem* page);
    //! The picture as it was drawn; null before that.
    const QImage& drawnPicture() const { return drawn_; }
    const Format& drawnFormat() const { return format_; }

protected:
    //! Tells pictures apart; equal keys at equal sizes show the same. Empty: never shared nor kept.
    virtual QByteArray pictureKey() const = 0;
    virtual Painting painting() const = 0;
    //! How far the picture reaches beyond the item on every side, in canvas units.
    virtual qreal overhang() const { return 0; }
    //! A picture that takes long is drawn on a worker thread; until then the item shows `meanwhile()`.
    virtual bool drawsInBackground() const { return false; }
    virtual Painting meanwhile() const { return {}; }
    //! What is too tall for one picture may be drawn lower, with its middle stretched.
    virtual bool hasPlainMiddle() const { return false; }

    //! To be called when anything changed that the picture shows.
    void redraw();
    //! Sets a property and redraws if it changed.
    template <class T>
    bool change(T& member, const T& value) {
        if (member == value) return false;
        member = value;
        redraw();
        return true;
    }

    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void updatePolish() override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

private:
    Format formatNow() const;
    QByteArray keyAt(const Format& format) const;
    void show(const QImage& picture, const QByteArray& key);
    void drawLater(const QByteArray& key);
    void drawOnWorker(const QByteArray& key, const Format& format) const;

    QImage drawn_;
    QImage picture_; //!< what is shown of it
    Finish finish_;
    QByteArray shown_;  //!< key and size of `picture_`
    QByteArray wanted_; //!< what a worker draws; anything else it brings is stale
    Format format_;     //!< of `picture_`, or of what a worker draws
    bool newPicture_ = false;
    QMetaObject::Connection widthWatch_;
    QMetaObject::Connection heightWatch_;
    std::shared_ptr<PictureItem*> self_; //!< null once destroyed, for workers that come back late
};
