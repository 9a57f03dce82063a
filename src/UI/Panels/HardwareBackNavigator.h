#pragma once

#include <QtGlobal>

class PanelBase;
class UiManager;

//! Routes the hardware back key once a frame: popups, side menu, overlay pages, then the front-most panel
//! that takes it.
class HardwareBackNavigator {
public:
    static void Tick(UiManager* manager);
    static bool TryOverlayHandlers();
    static PanelBase* FindTopmostHardwareBackPanel(UiManager* manager);
    //! By stacking order first, then by depth in the tree, then by place among the siblings.
    static qint64 GetFrontmostScore(PanelBase* panel);
    static bool WasBackPressed();
    static bool IsLobbyUiHidden();
};

//! What the back key has to ask the popups first. The popup manager implements it.
class PopupBackGate {
public:
    virtual ~PopupBackGate() = default;
    virtual bool IsLoadingActive() const = 0;
    virtual bool HasActiveDialog() const = 0;
    virtual bool HasActiveBanner() const = 0;
    virtual void CloseCurrentBanner() = 0;
};
