/*
 * Presents one BannerRequest as a card. Setup stores the request, and the QML properties read from
 * it, so a single contentChanged renews them together. A tap runs the request's action and may
 * hide the card, and ResetState puts an empty request in place of the old one.
 */
#pragma once

#include "UI/Popups/BannerRequest.h"
#include "UI/Popups/PopupBase.h"

//! A picture card that can be tapped.
class BannerPopup : public PopupBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString image READ image NOTIFY contentChanged)
    //! Height by width of the picture; 0 when there is none.
    Q_PROPERTY(double imageRatio READ imageRatio NOTIFY contentChanged)
    Q_PROPERTY(QString title READ title NOTIFY contentChanged)
    Q_PROPERTY(QString description READ description NOTIFY contentChanged)

public:
    using PopupBase::PopupBase;

    void Setup(const BannerRequest& request);
    void ResetState() override;
    Q_INVOKABLE void tapImage();

    QString image() const { return m_request.Image; }
    double imageRatio() const { return m_imageRatio; }
    QString title() const { return m_request.Title; }
    QString description() const { return m_request.Description; }

protected:
    void PlayShowAnimation() override { grow(); }
    void PlayHideAnimation() override { shrink(); }

private:
    // BannerRequest has no default constructor, so an empty image is passed.
    BannerRequest m_request{QString()};
    double m_imageRatio = 0;
};
