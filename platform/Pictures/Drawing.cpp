#include "platform/Pictures/Drawing.h"

#include <QFile>
#include <QPainter>
#include <QSvgRenderer>

using namespace Qt::StringLiterals;

namespace platform {

QImage drawArt(const QString& folder, const QString& name) {
    const QString path = u":/platform/%1/%2.svg"_s.arg(folder, name);
    if (!QFile::exists(path)) return {};
    QSvgRenderer art(path);
    QImage image(art.defaultSize(), QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    art.render(&painter);
    return image;
}

namespace {
struct Banner {
    const char* game;
    QRgb top, bottom;
    const char* folder;
    QList<const char*> pieces;
};
} // namespace

static const QList<Banner>& banners() {
    static const QList<Banner> list = {
        {"backgammon",
         0xf57f3b,
         0xb95317,
         "backgammon",
         {"checker-white", "cube-16", "checker-black", "cube-2"}},
        {"hokm", 0xd9364f, 0x9c1f37, "cards", {"hearts-A", "spades-K", "diamonds-Q", "clubs-J"}},
        {"shelem", 0x8b5cf6, 0x5b34b8, "cards", {"hearts-5", "spades-10", "diamonds-A", "clubs-5"}},
        {"bedel", 0x3e8bef, 0x2360b5, "cards", {"hearts-Q", "hearts-2", "spades-Q", "hearts-7"}},
        {"spades", 0x1fb6b0, 0x0e7c80, "cards", {"spades-A", "spades-J", "spades-7", "spades-2"}},
        {"mafia", 0x453d91, 0x1e1b45, "mafia", {"godfather", "citizen", "detective", "doctor"}},
        {"uno", 0x453d91, 0x2a2560, "uno", {"red-7", "green-skip", "wild", "yellow-3", "blue-reverse"}},
        {"tictactoe", 0xf06aa8, 0xb9397a, "tictactoe", {"x", "o", "x", "o"}},
        {"mensch", 0x7bc043, 0x4e8a22, "mensch", {"pawn-blue", "pawn-red", "pawn-yellow", "pawn-green"}},
        {"snakes",
         0xf5b32e,
         0xc98312,
         "snakes",
         {"snake-green-head", "ladder-top", "snake-red-head", "snake-blue-head"}},
    };
    return list;
}

QImage drawBanner(const QString& game) {
    const auto banner = std::find_if(banners().begin(), banners().end(), [&](const Banner& banner) {
        return game == QLatin1String(banner.game);
    });
    if (banner == banners().end()) return {};

    QImage image(1032, 300, QImage::Format_ARGB32_Premultiplied);
    QPainter painter(&image);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    QLinearGradient ground(0, 0, 0, image.height());
    ground.setColorAt(0, QColor(banner->top));
    ground.setColorAt(1, QColor(banner->bottom));
    painter.fillRect(image.rect(), ground);
    painter.setOpacity(0.1);
    painter.fillRect(image.rect(), QBrush(drawArt(u"patterns"_s, u"girih"_s)));
    painter.setOpacity(1);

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

} // namespace platform
