#pragma once

#include "UI/Panels/UiManager.h"

//! Nothing can be touched for as long as it lives.
class [[nodiscard]] InputLock {
public:
    InputLock() { set(true); }
    ~InputLock() { set(false); }
    Q_DISABLE_COPY_MOVE(InputLock)

private:
    static void set(bool locked) {
        const UiManager* panels = UiManager::Instance();
        if (panels && panels->lockPanel) panels->lockPanel->setActive(locked);
    }
};
