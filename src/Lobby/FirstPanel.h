#pragma once

#include "UI/Panels/PanelBase.h"

//! Opens a practice table on top of the lobby.
class FirstPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT

public:
    using PanelBase::PanelBase;
    Q_INVOKABLE void openTable();
};
