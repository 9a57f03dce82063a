#pragma once

#include "Lobby/Support/Reports/ReportBugPanel.h"

//! Shows and hides the report's sheet as it is, without beginning anew.
class ReportBugPanelManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ReportBugPanel* reportPanelBug READ ReportPanelBug CONSTANT)

public:
    using SceneComponent::SceneComponent;

    static ReportBugPanel* ReportPanelBug() { return ReportBugPanel::Instance(); }
    Q_INVOKABLE void ShowPanel() {
        if (auto* panel = ReportPanelBug()) panel->setOpen(true);
    }
    Q_INVOKABLE void HidePanel() {
        if (auto* panel = ReportPanelBug()) panel->setOpen(false);
    }
};
