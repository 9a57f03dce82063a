#pragma once

#include "Host/Scene/SceneComponent.h"

//! Gives all texts of the loaded scenes another typeface, hidden ones too, to try it out. Their sizes stay.
//! This one takes the app's labels, which read from right to left.
class FontReplaceRtlText : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString candidateFont MEMBER candidateFont)

public:
    using SceneComponent::SceneComponent;
    Q_INVOKABLE void RunAction();
    QString candidateFont;
};

//! This one takes the plain texts, which are not labels.
class FontReplaceLegacyText : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString candidateFont MEMBER candidateFont)

public:
    using SceneComponent::SceneComponent;
    Q_INVOKABLE void QuickAction();
    QString candidateFont;
};
