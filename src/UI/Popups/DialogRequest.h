#pragma once

#include "UI/OwnedCallback.h"
#include "UI/Popups/PopupPriority.h"

#include <QList>
#include <QString>

enum class DialogButtonStyle : qint32 {
    Purple = 0,
    Green = 1,
    Red = 2, //!< leave, cancel: sounds like it, too
    Blue = 3,
    Yellow = 4,
    Orange = 5,
    Disable = 6, //!< shown, but cannot be tapped
};

struct DialogButtonConfig {
    QString Text = "OK";
    DialogButtonStyle Style = DialogButtonStyle::Purple;
    OwnedCallback OnClick;
    bool CloseOnClick = true;
    QString Icon = {}; //!< before the text, such as `ui/play`; empty for none
};

class DialogRequestBuilder;

//! A question or notice that the user answers with up to three buttons, the first at the right.
struct DialogRequest {
    //! Buttons "OK" and "Cancel".
    DialogRequest(QString title, QString message, PopupPriority priority = PopupPriority::Normal);
    DialogRequest(QString title, QString message, QString confirmText, QString cancelText = "Cancel",
                  OwnedCallback onConfirm = {}, OwnedCallback onCancel = {}, bool showCancelButton = true,
                  bool closeOnBackgroundClick = true, PopupPriority priority = PopupPriority::Normal);

    //! One button, and no other way out.
    static DialogRequest Alert(QString title, QString message, QString buttonText = "OK",
                               OwnedCallback onConfirm = {});
    //! A tap beside the dialog closes it and counts as neither answer.
    static DialogRequest Confirm(QString title, QString message, OwnedCallback onConfirm = {},
                                 OwnedCallback onCancel = {}, QString confirmText = "Confirm",
                                 QString cancelText = "Cancel");
    static DialogRequestBuilder Create(QString title, QString message);
    static DialogRequestBuilder Create(QString message);

    QString Title;
    QString Message;
    PopupPriority Priority = PopupPriority::Normal;
    bool CloseOnBackgroundClick = true;
    OwnedCallback OnBackgroundClick;
    QString Art;                       //!< a picture that overhangs the top; empty for none
    QList<DialogButtonConfig> Buttons; //!< the dialog shows the first three

    // What the buttons of a request without a builder are made from; of no effect later
    QString ConfirmText = "OK";
    QString CancelText = "Cancel";
    OwnedCallback OnConfirm, OnCancel;
    bool ShowCancelButton = true;

private:
    friend class DialogRequestBuilder;
    DialogRequest() = default;
    void makeButtons();
};

//! `DialogRequest::Create("title", "message").AddButton("خروج", DialogButtonStyle::Red, {this,
//! &Panel::Quit})` can be handed over as it is.
class DialogRequestBuilder {
public:
    DialogRequestBuilder(QString title, QString message);

    //! A fourth button is ignored.
    DialogRequestBuilder& AddButton(QString text, DialogButtonStyle style = DialogButtonStyle::Purple,
                                    OwnedCallback onClick = {}, bool closeOnClick = true);
    //! Of the button added last.
    DialogRequestBuilder& SetIcon(QString icon);
    DialogRequestBuilder& SetPriority(PopupPriority priority);
    DialogRequestBuilder& SetCloseOnBackground(bool close);
    DialogRequestBuilder& SetBackgroundAction(OwnedCallback action);

    DialogRequestBuilder& SetArt(QString art);
    //! Without any button the dialog gets an "OK".
    DialogRequest Build() const;
    operator DialogRequest() const { return Build(); }

private:
    DialogRequest m_request;
};
