/*
 * Connects the sticker controller to the popups: its errors and rate limits become toasts, and a
 * purchase goes through a confirmation first. The offer is read from the controller's property
 * both when asking and when the user agrees.
 */
#include "Domain/Stickers/StickerPanelView.h"

#include "Domain/Stickers/StickerErrorParser.h"
#include "Host/Tasks/Detach.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Theme/Theme.h"

void StickerPanelView::onCreated() {
    // The connections are made just this once, so the controller has to be set before this runs.
    if (!controller) return;
    connect(controller, &StickerController::OnError, this,
            [](int, const QString& message) { PopupManager::Instance()->ShowErrorToast(message); });
    connect(controller, &StickerController::OnRateLimited, this, [] {
        PopupManager::Instance()->ShowWarningToast(
            StickerErrorParser::ToFa(Velk::Model::Sticker::StickerErrorCodes::RateLimited));
    });
}

void StickerPanelView::BuyButtonClick() {
    const QVariantMap offer = controller->property("offer").toMap();
    if (offer.isEmpty()) return;
    const bool forCoins = offer["unit"].toInt() == Velk::Model::Sticker::StickerMainUnits::Coin;
    // The callback holds a copy of the offer as it was shown. If the current one differs in any
    // field, the user is asked again with the new values; if it has become empty, that second call
    // returns without a dialog.
    PopupManager::Instance()->ShowConfirm(
        QStringLiteral("خرید بسته"),
        QStringLiteral("«%1» با %2 %3 خریده شود؟")
            .arg(offer["name"].toString(), Theme::persianNumbers(offer["price"]),
                 forCoins ? QStringLiteral("سکه") : QStringLiteral("الماس")),
        {this,
         [this, offer] {
             // The catalogue may have been refreshed meanwhile: nobody pays what he wasn't asked
             if (controller->property("offer").toMap() != offer) return BuyButtonClick();
             host::detach(controller->PurchasePackAsync(offer["id"].toInt()), QStringLiteral("sticker pack"));
         }},
        {}, QStringLiteral("خرید"), QStringLiteral("انصراف"));
}
