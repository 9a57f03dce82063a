#pragma once

#include "UI/Popups/DialogRequest.h"
#include "UI/Popups/PopupBase.h"

#include <QVariantList>

//! A modal dialog: title, message and up to three buttons over a background that may close it.
class DialogPopup : public PopupBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString title READ title NOTIFY contentChanged)
    Q_PROPERTY(QString message READ message NOTIFY contentChanged)
    Q_PROPERTY(QString art READ art NOTIFY contentChanged)
    //! Entries with `text`, `icon`, `style` (a Theme.BlockStyle) and `enabled`.
    Q_PROPERTY(QVariantList buttons READ buttons NOTIFY contentChanged)

public:
    using PopupBase::PopupBase;

    void Setup(const DialogRequest& request);
    Q_INVOKABLE void OnButtonClicked(int index);
    void ResetState() override;

    QString title() const { return m_title; }
    QString message() const { return m_message; }
    QString art() const { return m_art; }
    QVariantList buttons() const;

protected:
    void PlayShowAnimation() override { grow(); }
    void PlayHideAnimation() override { shrink(); }
    void OnBackgroundClicked() override;

private:
    QString m_title, m_message, m_art;
    QList<DialogButtonConfig> m_buttons;
    OwnedCallback onBackgroundAction;
};
