#include "platform/Pictures/Drawing.h"

#include "Core/Records/GameFacts.h"

#include <QFile>
#include <QPainter>
#include <QSvgRenderer>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace platform {

static QString fileOf(const QString& folder, const QString& name) {
    return u":/platform/%1/%2.svg"_s.arg(folder, name);
}

QImage drawArt(const QString& folder, const QString& name) {
    const QString path = fileOf(folder, name);
    if (!QFile::exists(path)) return {};
    QSvgRenderer art(path);
    QImage image(art.defaultSize(), QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    art.render(&painter);
    return image;
}

//! A colour that darkens downwards, under the star pattern.
static void paintGround(QPainter& painter, const QRect& area, QRgb top, QRgb bottom) {
    QLinearGradient ground(0, 0, 0, area.height());
    ground.setColorAt(0, QColor(top));
    ground.setColorAt(1, QColor(bottom));
    painter.fillRect(area, ground);
    painter.setOpacity(0.1);
    painter.fillRect(area, QBrush(drawArt(u"patterns"_s, u"girih"_s)));
    painter.setOpacity(1);
}

static const GameFacts::Banner* bannerOf(const QString& game) {
    for (const GameFacts& known : GameFacts::all())
        if (game == QLatin1String(known.art)) return &known.banner;
    return nullptr;
}

QImage drawBanner(const QString& game) {
    const GameFacts::Banner* banner = bannerOf(game);
    if (!banner) return {};

    QImage image(1032, 300, QImage::Format_ARGB32_Premultiplied);
    QPainter painter(&image);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    paintGround(painter, image.rect(), banner->top, banner->bottom);

    // The right side stays free for the game's icon, the upper left corner for the button that closes the
    // sheet; wide screens cut the upper and lower edges
    const double begin = 40;
    const double step = image.width() * 0.6 / double(banner->pieces.size());
    for (qsizetype i = 0; i < banner->pieces.size(); ++i) {
        const QImage piece = drawArt(QLatin1String(banner->folder), QLatin1String(banner->pieces[i]))
                                 .scaledToHeight(150, Qt::SmoothTransformation);
        painter.save();
        painter.translate(begin + step * (double(i) + 0.5), 150 + (i % 2 ? -16 : 16));
        painter.rotate(i % 2 ? 14 : -12);
        painter.drawImage(QPointF(-piece.width() / 2.0, -piece.height() / 2.0), piece);
        painter.restore();
    }
    return image;
}

namespace {
struct Poster {
    const char* subject;
    QRgb top, bottom;
    const char* middle;
    const char *left, *right;
};
} // namespace

static constexpr Poster Posters[] = {
    {"welcome", 0x1fb6b0, 0x0e7c80, "games/hokm", "games/mensch", "games/backgammon"},
    {"backgammon", 0xf57f3b, 0xb95317, "games/backgammon", "dice/ivory-6", "dice/ivory-5"},
    {"uno", 0x453d91, 0x2a2560, "uno/wild", "uno/red-7", "uno/green-skip"},
    {"lottery", 0xd9364f, 0x9c1f37, "packs/coins-6", "packs/gems-5", "packs/gems-4"},
    {"offer", 0x8b5cf6, 0x5b34b8, "parts/chest", "packs/coins-3", "packs/coins-4"},
    {"gift", 0x3e8bef, 0x2360b5, "rewards/gift-pomegranate", "packs/coins-2", "packs/coins-3"},
};

static const Poster* posterOf(const QString& subject) {
    for (const Poster& poster : Posters)
        if (subject == QLatin1String(poster.subject)) return &poster;
    return nullptr;
}

QImage drawPoster(const QString& subject) {
    const Poster* poster = posterOf(subject);
    if (!poster) return {};

    QImage image(1032, 580, QImage::Format_ARGB32_Premultiplied);
    QPainter painter(&image);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    paintGround(painter, image.rect(), poster->top, poster->bottom);
    const auto place = [&](const char* name, double height, QPointF fromMiddle = {}, double angle = 0) {
        QSvgRenderer art(u":/platform/%1.svg"_s.arg(QLatin1String(name)));
        QRectF box({}, art.viewBoxF().size().scaled(image.width() * 2, height, Qt::KeepAspectRatio));
        box.moveCenter({});
        painter.save();
        painter.translate(QRectF(image.rect()).center() + fromMiddle);
        painter.rotate(angle);
        art.render(&painter, box);
        painter.restore();
    };
    place("parts/rays", 1100);
    place("parts/glow-saffron", 760);
    place(poster->left, 270, {-300, 50}, -12);
    place(poster->right, 270, {300, 50}, 12);
    place(poster->middle, 420);
    return image;
}

QImage drawPicture(const QString& folder, const QString& name) {
    return folder == u"banners"   ? drawBanner(name)
           : folder == u"posters" ? drawPoster(name)
                                  : drawArt(folder, name);
}

bool isPicture(const QString& folder, const QString& name) {
    return folder == u"banners"   ? bannerOf(name) != nullptr
           : folder == u"posters" ? posterOf(name) != nullptr
                                  : QFile::exists(fileOf(folder, name));
}

} // namespace platform
