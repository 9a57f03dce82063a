#pragma once

#include "Host/Scene/Ref.h"
#include "Host/Scene/SceneComponent.h"
#include "UI/Theme/PictureItem.h"

#include <QVector4D>

namespace Velk::UI {

class SoftMaskable;

//! Cuts all that is drawn below its object to the shape of one picture there, by that picture's alpha.
//!
//! Hard shows what lies on alpha of at least `alphaThreshold`, and all hard masks above a picture count. Soft
//! goes over from hidden to shown within `softness` around the threshold: 1 around 0.5 is the alpha itself.
//! It counts only for pictures that have no other mask in between. Reversed, a mask hides what it would show;
//! it then works like a soft one.
//!
//! Texts and whatever else is no PictureItem are cut as a GraphicCopy, in one piece with their children. It
//! is done pixel by pixel whenever something moves against its mask: fine for a portrait or a banner, not for
//! a whole page in motion.
class AlphaMask : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! The picture that gives the shape.
    Q_PROPERTY(PictureItem* graphic READ Graphic WRITE setGraphic)
    Q_PROPERTY(MaskMode mode READ Mode WRITE SetMode)
    Q_PROPERTY(float alphaThreshold READ AlphaThreshold WRITE SetThreshold)
    Q_PROPERTY(float softness READ Softness WRITE SetSoftness)
    Q_PROPERTY(bool reverse READ Reverse WRITE SetReverse)
    Q_PROPERTY(bool showMaskGraphic READ ShowMaskGraphic WRITE SetShowMaskGraphic)
    //! Whether a soft mask follows what moves without being told.
    Q_PROPERTY(bool refreshOnTransformChange MEMBER RefreshOnTransformChange)

public:
    enum MaskMode { Hard = 0, Soft = 1 };
    Q_ENUM(MaskMode)
    //! How the graphic fills its rectangle: stretched, with corners that keep their size, or in part.
    enum class ImageType { Simple = 0, Sliced = 1, Filled = 3 };

    using SceneComponent::SceneComponent;

    MaskMode Mode() const { return m_mode; }
    float AlphaThreshold() const { return m_alphaThreshold; }
    float Softness() const { return m_softness; }
    bool Reverse() const { return m_reverse; }
    bool ShowMaskGraphic() const { return m_showMaskGraphic; }
    PictureItem* Graphic() const { return m_graphic; }
    bool UsesSoftChildPath() const { return m_mode == Soft || m_reverse; }

    void SetMode(MaskMode mode);
    //! Both are kept from 0 to 1.
    void SetThreshold(float threshold);
    void SetSoftness(float softness);
    void SetReverse(bool reverse);
    void SetShowMaskGraphic(bool show);
    void setGraphic(PictureItem* graphic);
    void Configure(MaskMode mode, float threshold, float softAmount, bool reverseMode,
                   bool showGraphic = true);
    //! Takes in pictures that came below the mask since, and cuts all anew.
    Q_INVOKABLE void Refresh();

    // The graphic's sprite is the part of its drawn picture that lies inside the item, so without its shadow.
    // All sizes are in pixels of that picture, and zero without a sprite.
    bool HasSprite() const { return m_graphic && !m_graphic->drawnPicture().isNull(); }
    ImageType GetImageType() const;
    QRectF GetSpriteTextureRect() const;
    //! The same in parts of the picture; all of it without a sprite.
    QRectF GetMaskUvRect() const;
    //! What keeps its size at the left, bottom, right and top.
    QVector4D GetSpriteBorder() const;
    //! The image type, pixels a canvas unit, the left and the bottom border.
    QVector4D GetMaskImageInfo() const;

    //! How much a mask lets through where its picture has this alpha, both from 0 to 1.
    float passes(float alpha) const;

    bool RefreshOnTransformChange = true;

protected:
    void onShown() override { Refresh(); }
    void onHidden() override;
    void onLateFrame() override;

private:
    void adoptPictures(QQuickItem* below);
    void applyVisibility();
    void updateMaskables();

    MaskMode m_mode = Hard;
    float m_alphaThreshold = 0.5f, m_softness = 0;
    bool m_reverse = false, m_showMaskGraphic = true;
    QPointer<PictureItem> m_graphic;
    qreal m_shownOpacity = 1; // of the graphic, while it is hidden
    QList<QPointer<SoftMaskable>> m_maskables;
};

} // namespace Velk::UI
