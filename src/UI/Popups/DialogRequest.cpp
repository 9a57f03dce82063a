/*
 * Builds dialog requests in two ways. The public constructors, and Alert and Confirm through them,
 * derive their buttons at once from the confirm and cancel fields. The builder starts without
 * buttons, collects up to three, and hands out a finished copy from Build.
 */
#include "UI/Popups/DialogRequest.h"

// Texts and flags come from the member defaults, so this makes both an OK and a Cancel button
// without callbacks.
DialogRequest::DialogRequest(QString title, QString message, PopupPriority priority)
    : Title(std::move(title)), Message(std::move(message)), Priority(priority) {
    makeButtons();
}

DialogRequest::DialogRequest(QString title, QString message, QString confirmText, QString cancelText,
                             OwnedCallback onConfirm, OwnedCallback onCancel, bool showCancelButton,
                             bool closeOnBackgroundClick, PopupPriority priority)
    : Title(std::move(title)), Message(std::move(message)), Priority(priority),
      CloseOnBackgroundClick(closeOnBackgroundClick), ConfirmText(std::move(confirmText)),
      CancelText(std::move(cancelText)), OnConfirm(std::move(onConfirm)), OnCancel(std::move(onCancel)),
      ShowCancelButton(showCancelButton) {
    makeButtons();
}

// Replaces the whole list, with the confirm button first. Cancel is Red, which makes DialogPopup
// play the cancel sound, and both keep the default of closing on a click.
void DialogRequest::makeButtons() {
    Buttons = {{ConfirmText.isNull() ? "OK" : ConfirmText, DialogButtonStyle::Purple, OnConfirm}};
    if (ShowCancelButton)
        Buttons.append({CancelText.isNull() ? "Cancel" : CancelText, DialogButtonStyle::Red, OnCancel});
}

DialogRequest DialogRequest::Alert(QString title, QString message, QString buttonText,
                                   OwnedCallback onConfirm) {
    // The first false leaves out the cancel button, so the text "Cancel" is never shown; the
    // second keeps a background tap from closing the dialog.
    return {std::move(title),
            std::move(message),
            std::move(buttonText),
            "Cancel",
            std::move(onConfirm),
            nullptr,
            false,
            false};
}

// The omitted arguments default to a cancel button and a closing background. onCancel belongs to
// the button alone, so a tap on the background does not run it.
DialogRequest DialogRequest::Confirm(QString title, QString message, OwnedCallback onConfirm,
                                     OwnedCallback onCancel, QString confirmText, QString cancelText) {
    return {std::move(title),      std::move(message),   std::move(confirmText),
            std::move(cancelText), std::move(onConfirm), std::move(onCancel)};
}

DialogRequestBuilder DialogRequest::Create(QString title, QString message) {
    return {std::move(title), std::move(message)};
}

DialogRequestBuilder DialogRequest::Create(QString message) { return {QString(), std::move(message)}; }

// Uses the private default constructor, which skips makeButtons; otherwise OK and Cancel would
// already take two of the three places.
DialogRequestBuilder::DialogRequestBuilder(QString title, QString message) {
    m_request.Title = std::move(title);
    m_request.Message = std::move(message);
}

DialogRequestBuilder& DialogRequestBuilder::AddButton(QString text, DialogButtonStyle style,
                                                      OwnedCallback onClick, bool closeOnClick) {
    if (m_request.Buttons.size() < 3)
        m_request.Buttons.append({std::move(text), style, std::move(onClick), closeOnClick});
    return *this;
}

// Without a button the icon is dropped. After four AddButton calls it goes to the third button, as
// the fourth was not added.
DialogRequestBuilder& DialogRequestBuilder::SetIcon(QString icon) {
    if (!m_request.Buttons.isEmpty()) m_request.Buttons.last().Icon = std::move(icon);
    return *this;
}

DialogRequestBuilder& DialogRequestBuilder::SetPriority(PopupPriority priority) {
    m_request.Priority = priority;
    return *this;
}

DialogRequestBuilder& DialogRequestBuilder::SetCloseOnBackground(bool close) {
    m_request.CloseOnBackgroundClick = close;
    return *this;
}

// Runs only while closing on background is on, since DialogPopup returns before the action
// otherwise.
DialogRequestBuilder& DialogRequestBuilder::SetBackgroundAction(OwnedCallback action) {
    m_request.OnBackgroundClick = std::move(action);
    return *this;
}

DialogRequestBuilder& DialogRequestBuilder::SetArt(QString art) {
    m_request.Art = std::move(art);
    return *this;
}

DialogRequest DialogRequestBuilder::Build() const {
    // Works on a copy, so the default button does not enter the builder, which can be extended and
    // built again.
    DialogRequest request = m_request;
    if (request.Buttons.isEmpty()) request.Buttons.append(DialogButtonConfig());
    return request;
}
