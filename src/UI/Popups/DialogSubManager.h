#pragma once

#include "UI/Popups/DialogPopup.h"
#include "UI/Popups/ExclusiveSubManager.h"
#include "UI/Popups/PopupSoundManager.h"

//! Shows dialogs one at a time, or all at once where the scene allows it.
class DialogSubManager final : public ExclusiveSubManager<DialogPopup, DialogRequest> {
public:
    explicit DialogSubManager(PopupContext& context)
        : ExclusiveSubManager(context.exclusiveGroup, context.allowMultipleDialogs, context.dialogTemplate,
                              context.dialogContainer, context.dialogPool) {}
    bool HasActiveDialog() const { return !shown.empty(); }

private:
    void playShowSound() override { PopupSoundManager::Instance()->PlayDialogShow(); }
    void playHideSound() override { PopupSoundManager::Instance()->PlayDialogHide(); }
};
