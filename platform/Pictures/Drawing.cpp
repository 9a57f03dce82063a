#include "platform/Pictures/Drawing.h"

#include "Core/Records/GameFacts.h"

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

QImage drawBanner(const QString& game) {
    const GameFacts::Banner* banner = nullptr;
    for (const GameFacts& known : GameFacts::all())
        if (game == QLatin1String(known.art)) banner = &known.banner;
    if (!banner) return {};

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
