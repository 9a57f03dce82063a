/*
 * Decides which picture an item needs, gets it from a cache, draws it at once or has a worker draw
 * it, and hands it to the scene graph. A change asks for a polish; `updatePolish` then works out
 * format and key, and what it finds or draws goes through `show` and `finishAgain` to
 * `updatePaintNode`. The cache and the items' state belong to the main thread, so workers get
 * copies and post their results back. Textures are shared through the image's cache key, which
 * plain copies of an image keep.
 */
#include "UI/Theme/PictureItem.h"

#include "Host/Layout/ScreenCanvas.h"
#include "Host/Tasks/WorkerPool.h"

#include <QCache>
#include <QCoreApplication>
#include <QMutex>
#include <QQuickWindow>
#include <QSGImageNode>
#include <QSGRendererInterface>
#include <QSGTexture>
#include <QSGTransformNode>

#include <cmath>

namespace {

// The cache counts its cost in kilobytes, so this comes to 24 MB of pixels.
constexpr int keptKilobytes = 24 * 1024;
constexpr int largestSide = 8192, tallestStretched = 2048;

//! Pictures drawn lately, by key; used on the main thread only.
QCache<QByteArray, QImage>& drawnPictures() {
    static QCache<QByteArray, QImage> cache(keptKilobytes);
    return cache;
}

void keep(const QByteArray& key, const QImage& picture) {
    // The 1 added gives even the smallest picture a cost: 80000 bytes count as 78 + 1 = 79. The
    // copy shares its pixels with `picture`, and so its cache key and texture too.
    drawnPictures().insert(key, new QImage(picture), int(picture.sizeInBytes() / 1024 + 1));
}

//! One texture for all items of a window that show the same picture. Scene graphs of several windows may
//! run on threads of their own.
std::shared_ptr<QSGTexture> textureOf(QQuickWindow* window, const QImage& picture) {
    static QMutex mutex;
    // Weak, so that a texture goes with the last node that shows it. Expired entries stay until
    // the table has grown past 500.
    static QHash<std::pair<QQuickWindow*, qint64>, std::weak_ptr<QSGTexture>> textures;
    const QMutexLocker lock(&mutex);
    const std::pair key{window, picture.cacheKey()};
    if (auto known = textures.value(key).lock()) return known;
    if (textures.size() > 500) textures.removeIf([](const auto& entry) { return entry.value().expired(); });
    std::shared_ptr<QSGTexture> texture(window->createTextureFromImage(picture));
    textures.insert(key, texture);
    return texture;
}

//! Shows a picture pixel for pixel: undoes the scale of the canvas above it.
class PictureNode : public QSGTransformNode {
public:
    explicit PictureNode(QQuickWindow* window) : pixelRatio_(float(window->effectiveDevicePixelRatio())) {
        addPart(window);
        if (window->rendererInterface()->graphicsApi() == QSGRendererInterface::Software)
            setFlag(UsePreprocess);
    }

    //! Before each frame. The processor copies a picture several times faster when it needn't smooth it, and
    //! it only need where the picture is turned or stretched.
    void preprocess() override {
        // Gathers all transforms from this node up to the root, each parent's multiplied from the
        // left.
        QMatrix4x4 onScreen = matrix();
        for (const QSGNode* node = parent(); node; node = node->parent())
            if (node->type() == TransformNodeType)
                onScreen = static_cast<const QSGTransformNode*>(node)->matrix() * onScreen;
        const auto is = [](float value, float wanted) { return std::abs(value - wanted) < 1e-4f; };
        // Drawn at scale 3 for a pixel ratio of 2 under a canvas scaled by 1.5, the node has 1/3 *
        // 1.5 * 2 = 1: one picture pixel for each screen pixel, and no smoothing needed.
        const bool isAsDrawn = is(onScreen(0, 0) * pixelRatio_, 1) && is(onScreen(1, 1) * pixelRatio_, 1) &&
                               is(onScreen(0, 1), 0) && is(onScreen(1, 0), 0);
        const auto filtering = isAsDrawn ? QSGTexture::Nearest : QSGTexture::Linear;
        for (QSGImageNode* part : parts_)
            if (part->filtering() != filtering) part->setFiltering(filtering);
    }

    void show(QQuickWindow* window, const QImage& picture, const PictureItem::Format& format) {
        auto texture = textureOf(window, picture);
        const qreal width = picture.width(), height = picture.height(), middle = std::floor(height / 2);
        if (format.missing == 0) {
            while (parts_.size() > 1)
                delete parts_.takeLast();
            place(0, texture.get(), {0, 0, width, height}, {0, 0, width, height});
        } else {
            // Upper half, one stretched row, lower half. With a height of 2048 and 1000 missing,
            // the row at 1024 fills 1024 to 2024 and the lower half follows up to 3048.
            while (parts_.size() < 3)
                addPart(window);
            const qreal below = height - middle, end = middle + format.missing;
            place(0, texture.get(), {0, 0, width, middle}, {0, 0, width, middle});
            place(1, texture.get(), {0, middle, width, 1}, {0, middle, width, qreal(format.missing)});
            place(2, texture.get(), {0, middle, width, below}, {0, end, width, below});
        }
        // Only now may the former texture go, since until here the parts still pointed to it.
        texture_ = std::move(texture);
        QMatrix4x4 matrix;
        // The margin is taken off in pixels before scaling: at scale 2 with a margin of 6, pixel 6
        // lands on the item's edge and pixel 0 lies 3 units outside.
        matrix.scale(float(1 / format.scale), float(1 / format.scale));
        matrix.translate(float(-format.margin), float(-format.margin));
        setMatrix(matrix);
    }

private:
    void addPart(QQuickWindow* window) {
        QSGImageNode* part = window->createImageNode();
        // The shared pointer owns the texture; a part that deleted it would take it from other
        // nodes.
        part->setOwnsTexture(false);
        part->setFiltering(QSGTexture::Linear);
        appendChildNode(part);
        parts_.append(part);
    }
    void place(int part, QSGTexture* texture, const QRectF& source, const QRectF& target) {
        parts_[part]->setTexture(texture);
        parts_[part]->setSourceRect(source);
        parts_[part]->setRect(target);
    }

    QList<QSGImageNode*> parts_; // children, so the scene graph deletes them
    float pixelRatio_;
    std::shared_ptr<QSGTexture> texture_;
};

} // namespace

PictureItem::PictureItem(QQuickItem* parent)
    : QQuickItem(parent), self_(std::make_shared<PictureItem*>(this)) {
    setFlag(ItemHasContents);
}

// Jobs still under way hold the same cell and find null in it.
PictureItem::~PictureItem() { *self_ = nullptr; }

// Several changes before the next frame end in a single `updatePolish`.
void PictureItem::redraw() { polish(); }

void PictureItem::itemChange(ItemChange change, const ItemChangeData& data) {
    if (change == ItemSceneChange) {
        disconnect(widthWatch_);
        disconnect(heightWatch_);
        if (data.window) {
            widthWatch_ = connect(data.window, &QWindow::widthChanged, this, &PictureItem::redraw);
            heightWatch_ = connect(data.window, &QWindow::heightChanged, this, &PictureItem::redraw);
            // A texture belongs to its window
            newPicture_ = true;
            redraw();
        }
    } else if (change == ItemVisibleHasChanged || change == ItemDevicePixelRatioHasChanged) {
        // `updatePolish` does nothing while the item is hidden, so changes made meanwhile are
        // caught up on here.
        redraw();
    }
    QQuickItem::itemChange(change, data);
}

void PictureItem::geometryChange(const QRectF& now, const QRectF& before) {
    QQuickItem::geometryChange(now, before);
    if (now.size() != before.size()) redraw();
}

// Needs a window. An empty size in the result means that nothing can be drawn.
PictureItem::Format PictureItem::formatNow() const {
    const qreal scale = host::ScreenCanvas::scaleOf(this) * window()->effectiveDevicePixelRatio();
    // A margin of whole pixels, so that the item's own edges stay sharp
    const int margin = int(std::ceil(overhang() * scale));
    QSize pixels(int(std::lround(width() * scale)) + 2 * margin,
                 int(std::lround(height() * scale)) + 2 * margin);
    int missing = 0;
    if (pixels.height() > largestSide && hasPlainMiddle()) {
        // 10000 pixels become 2048 drawn and 7952 missing.
        missing = pixels.height() - tallestStretched;
        pixels.setHeight(tallestStretched);
    }
    const bool canBeDrawn =
        width() > 0 && height() > 0 && pixels.width() <= largestSide && pixels.height() <= largestSide;
    return {canBeDrawn ? pixels : QSize(), margin, scale, missing};
}

QByteArray PictureItem::keyAt(const Format& format) const {
    const QByteArray key = pictureKey();
    if (key.isEmpty()) return key;
    // Counts the missing pixels in, else two tall items of different heights would share a key
    // once both are cut to the same drawn height.
    return key + QByteArray::number(format.pixels.width()) + 'x' +
           QByteArray::number(format.pixels.height() + format.missing) + '@' +
           QByteArray::number(format.scale);
}

void PictureItem::updatePolish() {
    if (!window() || !isVisible()) return;
    format_ = formatNow();
    if (format_.pixels.isEmpty()) return show({}, {});

    const QByteArray key = keyAt(format_);
    const bool shared = !key.isEmpty();
    if (shared) {
        if (key == shown_) return;
        if (const QImage* known = drawnPictures().object(key)) {
            show(*known, key);
            return;
        }
        if (drawsInBackground()) {
            // A further polish with the same key must not start a second job.
            if (key != wanted_) drawLater(key);
            return;
        }
    }
    const QImage picture = painting()(format_);
    if (shared) keep(key, picture);
    show(picture, key);
}

void PictureItem::show(const QImage& picture, const QByteArray& key) {
    drawn_ = picture;
    shown_ = key;
    // Whatever a worker still draws for this item is stale from here on.
    wanted_.clear();
    finishAgain();
}

void PictureItem::setFinish(Finish finish) {
    finish_ = std::move(finish);
    finishAgain();
}

void PictureItem::finishAgain() {
    // Starts from the untouched drawing each time, so a finish can be repeated without adding up.
    // Without a finish the cache key stays that of the shared picture, and so does the texture.
    picture_ = drawn_;
    if (finish_ && !drawn_.isNull()) {
        picture_.convertTo(QImage::Format_ARGB32_Premultiplied);
        finish_(picture_, format_);
    }
    newPicture_ = true;
    update();
}

void PictureItem::drawLater(const QByteArray& key) {
    const Painting preview = meanwhile();
    show(preview ? preview(format_) : QImage(), {});
    // Must follow `show`, which clears it.
    wanted_ = key;
    drawOnWorker(key, format_);
}

void PictureItem::drawOnWorker(const QByteArray& key, const Format& format) const {
    // `painting()` is called here, on the calling thread; only the function it returns runs on the
    // worker.
    host::startOnWorker([self = self_, key, format, painting = painting()] {
        const QImage picture = painting(format);
        QMetaObject::invokeMethod(
            qApp,
            [self, key, picture] {
                // Kept even when this item is gone or wants another picture by now, as the next
                // item with this key can use it.
                keep(key, picture);
                if (*self && (*self)->wanted_ == key) (*self)->show(picture, key);
            },
            Qt::QueuedConnection);
    });
}

// Goes through all descendants, hidden ones too. The results go to the cache, where `updatePolish`
// finds them when the page opens.
void PictureItem::drawAhead(const QQuickItem* page) {
    for (const QQuickItem* child : page->childItems())
        drawAhead(child);
    const auto* item = qobject_cast<const PictureItem*>(page);
    if (!item || !item->window()) return;
    const Format format = item->formatNow();
    const QByteArray key = item->keyAt(format);
    // Without a key the result could not be found again, so such items are left out.
    if (!format.pixels.isEmpty() && !key.isEmpty() && !drawnPictures().contains(key))
        item->drawOnWorker(key, format);
}

QSGNode* PictureItem::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    auto* node = static_cast<PictureNode*>(old);
    // Returning null after deleting the node takes the item out of the scene.
    if (picture_.isNull()) {
        delete node;
        return nullptr;
    }
    if (node && !newPicture_) return node;
    if (!node) node = new PictureNode(window());
    node->show(window(), picture_, format_);
    newPicture_ = false;
    return node;
}
