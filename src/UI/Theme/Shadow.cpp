/*
 * Holds the shadow's measures for each level and paints it straight into an image's pixels. `cast`
 * first tabulates the shade by distance from the plate, then looks up each pixel's distance, so
 * the cost per pixel doesn't grow with the number of layers.
 */
#include "UI/Theme/Shadow.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

const Shadow& Shadow::ofLevel(int level) {
    static constexpr std::array<Shadow, 4> levels{
        {{0, 0, 0, 0}, {6, 2.5, 0.045, 6}, {9, 4, 0.055, 12}, {12, 6, 0.055, 24}}};
    return levels.at(size_t(std::clamp(level, 0, 3)));
}

void Shadow::cast(QImage& picture, QRectF box, qreal radius, qreal scale) const {
    if (layers == 0) return;
    box.translate(0, drop * scale);
    radius = std::min(radius, std::min(box.width(), box.height()) / 2);

    // All layers share their corner centres, so the shade depends on the distance from the plate alone.
    // That is many times quicker than to draw the layers one over the other.
    constexpr int perPixel = 4;
    std::vector<QRgb> shades(size_t((layers * step * scale + 2) * perPixel) + 1);
    for (size_t i = 0; i < shades.size(); ++i) {
        const qreal distance = (qreal(i) + 0.5) / perPixel;
        qreal light = 1;
        // Each layer lets through a part of the light and fades over one pixel at its rim. At
        // level 1 and scale 1, a distance of 3 takes layers 2 to 5 whole and half of layer 1.
        for (int layer = 0; layer < layers; ++layer)
            light *= 1 - alpha * std::clamp(layer * step * scale - distance + 1, 0.0, 1.0);
        const qreal shade = 1 - light;
        // Colour is scaled along with alpha, as premultiplied pixels need.
        shades[i] =
            qRgba(int(8 * shade + 0.5), int(5 * shade + 0.5), int(31 * shade + 0.5), int(255 * shade + 0.5));
    }
    const auto shadeAt = [&shades](float distance) {
        const auto index = size_t(std::max(0.0f, distance) * perPixel);
        return index < shades.size() ? shades[index] : QRgb(0);
    };

    // The corner centres span this box; the distance from it less the radius is the distance from
    // the plate.
    const QRectF core = box.adjusted(radius, radius, -radius, -radius);
    const int left = std::clamp(int(std::ceil(core.left())), 0, picture.width());
    const int right = std::clamp(int(std::floor(core.right())), left, picture.width());
    const auto r = float(radius) - 0.5f; // distances count from the edge's outer half pixel
    for (int y = 0; y < picture.height(); ++y) {
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        const auto dy = float(std::max({core.top() - (y + 0.5), y + 0.5 - core.bottom(), 0.0}));
        const auto side = [&](int from, int to, qreal centre) {
            for (int x = from; x < to; ++x) {
                const auto dx = float(x + 0.5 - centre);
                line[x] = shadeAt(std::sqrt(dx * dx + dy * dy) - r);
            }
        };
        side(0, left, core.left());
        // Between the corner centres only the height counts, so one shade serves the whole run.
        std::fill(line + left, line + right, shadeAt(dy - r));
        side(right, picture.width(), core.right());
    }
}
