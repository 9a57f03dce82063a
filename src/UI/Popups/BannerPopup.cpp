/*
 * Fills the card from a request, runs its action on a tap and empties it on reset.
 */
#include "UI/Popups/BannerPopup.h"

#include "UI/Popups/PopupSoundManager.h"
#include "UI/Theme/Artwork.h"

void BannerPopup::Setup(const BannerRequest& request) {
    m_request = request;
    const QSizeF size = request.Image.isEmpty() ? QSizeF() : Artwork::sizeOf(Artwork::pathOf(request.Image));
    // An unknown size gives 0 instead of a division by zero; 400 wide and 200 high gives 0.5.
    m_imageRatio = size.isEmpty() ? 0 : size.height() / size.width();
    closeOnBackgroundClick = request.CloseOnBackgroundClick;
    m_onGone = request.OnClose;
    emit contentChanged();
}

void BannerPopup::tapImage() {
    PopupSoundManager::Instance()->PlayBannerClick();
    const BannerRequest request = m_request; // its action may end this banner
    request.OnClick();
    if (request.CloseOnClick) Hide();
}

void BannerPopup::ResetState() {
    PopupBase::ResetState();
    // The empty request also replaces the old callbacks.
    Setup(BannerRequest(QString()));
}
