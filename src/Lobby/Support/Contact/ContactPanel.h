/*
 * Declares the contact page's handlers for QML, one for each button. Those for the ways of contact
 * that have an address share the private open(), while back and support turn to other panels of
 * the app.
 */
#pragma once

#include "UI/Panels/PanelBase.h"

//! The ways to reach the makers outside the app.
class ContactPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT

public:
    using PanelBase::PanelBase;

    bool AllowHardwareBack() const override { return true; }
    void BackButtonClick() override;
    Q_INVOKABLE void SupportButtonClick();
    Q_INVOKABLE void PhoneButtonClick();
    Q_INVOKABLE void TelegramButtonClick();
    Q_INVOKABLE void EitaButtonClick();
    Q_INVOKABLE void EmailButtonClick();
    Q_INVOKABLE void SiteButtonClick();
    Q_INVOKABLE void WhatsappButtonClick();
    Q_INVOKABLE void InstagramButtonClick();
    Q_INVOKABLE void AparatButtonClick();
    Q_INVOKABLE void BaleButtonClick();
    Q_INVOKABLE void FacebookButtonClick();
    Q_INVOKABLE void GapButtonClick();
    Q_INVOKABLE void LinkedinButtonClick();
    Q_INVOKABLE void RubikaButtonClick();
    Q_INVOKABLE void YoutubeButtonClick();
    // There is no page to open yet
    Q_INVOKABLE void DiscordButtonClick();
    Q_INVOKABLE void TiktokButtonClick();
    Q_INVOKABLE void TwitterButtonClick();

private:
    // An empty link means that the address itself is opened. It is static because it needs nothing
    // from the panel.
    static void open(QLatin1StringView address, const QString& link = {});
};
