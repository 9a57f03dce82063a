#pragma once

#include "UI/Panels/PanelType.h"

//! A panel, and what stands above it.
struct PanelTitle {
    Q_GADGET

public:
    PanelTitle(const QString& title, ::PanelType panelType) : Title(title), PanelType(panelType) {}

    QString Title;
    ::PanelType PanelType;
};
