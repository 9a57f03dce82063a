#pragma once

#include "Domain/Stickers/StickerController.h"

//! Tells the user what the sticker sheet reports, and asks before it spends anything.
class StickerPanelView : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(StickerController* controller MEMBER controller)

public:
    using SceneComponent::SceneComponent;
    //! Offers the pack of the chosen tab for its price.
    Q_INVOKABLE void BuyButtonClick();

    StickerController* controller = nullptr;

protected:
    void onCreated() override;
};
