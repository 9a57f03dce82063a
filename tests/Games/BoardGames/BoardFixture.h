#pragma once

#include "Games/Shared/TableFixture.h"

#include <set>

//! A table whose window is hidden most of the time, which makes long games quick.
class BoardTest : public TableTest {
protected:
    //! Keeps a picture, once, of a window that is hidden to save time.
    void look(const char* name) {
        if (qEnvironmentVariableIsEmpty("VELK_SCREENSHOTS") || !m_seen.insert(name).second) return;
        app.window().show();
        user.wait(0.5);
        shoot(name);
        app.window().hide();
    }

private:
    std::set<std::string> m_seen;
};
