#pragma once

#include <QByteArray>
#include <QImage>

//! A rounded plate: gradient face, lower edge that gives it thickness, border, sheen and shadow.
//! Lengths are canvas units.
struct SurfaceLook {
    enum Corner : quint8 { NoCorner, BottomLeft, BottomRight };

    QRgb top = 0;  //!< face colour at its top
    QRgb face = 0; //!< face colour from its middle downwards
    QRgb edge = 0; //!< what shows under the face
    QRgb border = 0;
    QRgb pattern = 0; //!< lines of the star pattern over the face
    float radius = 0;
    float edgeHeight = 0; //!< of the edge below the face
    float lipHeight = 0;  //!< of the edge above the face
    float sink = 0;       //!< how far the whole plate is pressed down
    float borderWidth = 0;
    float sharpRadius = 0; //!< radius of `sharpCorner`
    qint32 elevation = 0;  //!< 0 to 3: the shadow it throws
    qint32 sharpCorner = NoCorner;
    qint32 sheen = 0;

    //! The bytes of the look; equal looks have equal bytes.
    QByteArray bytes() const { return {reinterpret_cast<const char*>(this), sizeof *this}; }
    //! How far the shadow reaches beyond the plate.
    qreal shadowReach() const;
    //! `margin` pixels on every side are left to the shadow.
    QImage paint(QSize pixels, int margin, qreal scale) const;
};
static_assert(sizeof(SurfaceLook) == 14 * 4, "no padding, or bytes() compares rubbish");
