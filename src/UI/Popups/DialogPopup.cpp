/*
 * Copies a dialog request into the popup, offers its buttons to QML as plain maps, and turns taps
 * into sounds, callbacks and hiding. Setup fills the state before the popup shows, taps come back
 * as indices into the same button list, and ResetState empties it for the next use.
 */
#include "UI/Popups/DialogPopup.h"

#include "UI/Popups/PopupSoundManager.h"
#include "UI/Theme/Theme.h"

void DialogPopup::Setup(const DialogRequest& request) {
    m_title = request.Title;
    m_message = request.Message;
    m_art = request.Art;
    // Cut here so that the indices QML sends back match the entries that buttons() gave it.
    m_buttons = request.Buttons.mid(0, 3);
    closeOnBackgroundClick = request.CloseOnBackgroundClick;
    onBackgroundAction = request.OnBackgroundClick;
    emit contentChanged();
}

// Purple shares the final return with values outside the enum, so a look always comes back.
static Theme::BlockStyle lookOf(DialogButtonStyle style) {
    switch (style) {
    case DialogButtonStyle::Green:
        return Theme::Green;
    case DialogButtonStyle::Red:
        return Theme::Red;
    case DialogButtonStyle::Blue:
        return Theme::Blue;
    case DialogButtonStyle::Yellow:
        return Theme::Yellow;
    case DialogButtonStyle::Orange:
        return Theme::Orange;
    case DialogButtonStyle::Disable:
        return Theme::Disabled;
    case DialogButtonStyle::Purple:
        break;
    }
    return Theme::Purple;
}

// Only a null text becomes "Button"; an empty but non-null one stays blank.
QVariantList DialogPopup::buttons() const {
    QVariantList list;
    for (const DialogButtonConfig& button : m_buttons)
        list.append(QVariantMap{{"text", button.Text.isNull() ? "Button" : button.Text},
                                {"style", lookOf(button.Style)},
                                {"icon", button.Icon},
                                {"enabled", button.Style != DialogButtonStyle::Disable}});
    return list;
}

void DialogPopup::OnButtonClicked(int index) {
    if (index < 0 || index >= m_buttons.size()) return;
    const DialogButtonConfig button = m_buttons[index]; // its action may end this dialog
    if (button.Style == DialogButtonStyle::Disable) return;
    auto* sounds = PopupSoundManager::Instance();
    if (button.Style == DialogButtonStyle::Red)
        sounds->PlayDialogCancel();
    else
        sounds->PlayDialogConfirm();
    button.OnClick();
    if (button.CloseOnClick) Hide();
}

void DialogPopup::OnBackgroundClicked() {
    if (!closeOnBackgroundClick) return;
    PopupSoundManager::Instance()->PlayBackgroundClick();
    // Copied because the action may lead to ResetState, which clears the member while it would
    // still be running.
    const OwnedCallback action = onBackgroundAction;
    action();
    Hide();
}

void DialogPopup::ResetState() {
    PopupBase::ResetState();
    m_title.clear();
    m_message.clear();
    m_art.clear();
    m_buttons.clear();
    onBackgroundAction = {};
    emit contentChanged();
}
