#pragma once

//! The page on which the user reports a fault; found among the components of the base scene.
class BugReportWizard {
public:
    virtual ~BugReportWizard() = default;
    virtual void ShowPanel() = 0;
};
