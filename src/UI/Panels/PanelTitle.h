#pragma once

#include "UI/Panels/PanelType.h"

//! A panel, and what stands above it.
struct PanelTitle {
    PanelTitle(const QString& title, ::PanelType panelType) : Title(title), PanelType(panelType) {}

    QString Title;
    ::PanelType PanelType;
};
