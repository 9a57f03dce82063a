#pragma once

#include "UI/Sound/SoundManager.h"

namespace lobby {

//! Silent where the app has no sound.
inline void play(SoundType type) {
    if (auto* sound = SoundManager::Instance()) sound->Play(type);
}

} // namespace lobby
