#pragma once

#include "UI/Panels/PanelBase.h"

//! The conversations as a page of their own, where the older bar looks for them.
class PanelChatRoom : public PanelBase {
    Q_OBJECT
    QML_ELEMENT

public:
    using PanelBase::PanelBase;
};
