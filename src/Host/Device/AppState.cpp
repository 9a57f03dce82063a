#include "Host/Device/AppState.h"

#include <utility>

namespace host {

void AppState::setFocused(bool focused) {
    if (std::exchange(m_focused, focused) != focused) emit focusChanged(focused);
}

void AppState::setPaused(bool paused) {
    if (std::exchange(m_paused, paused) != paused) emit pauseChanged(paused);
}

void AppState::setQuitting() {
    if (!std::exchange(m_quitting, true)) emit quitting();
}

} // namespace host
