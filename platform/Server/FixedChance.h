#pragma once

#include <QtGlobal>

namespace platform {

//! A number from 0 up to 1 that looks random and is always the same for the same key. For the lives of those
//! who are here without playing: nothing of them needs to be stored.
inline double fixedChance(quint64 key) {
    key += 0x9e3779b97f4a7c15;
    key = (key ^ (key >> 30)) * 0xbf58476d1ce4e5b9;
    key = (key ^ (key >> 27)) * 0x94d049bb133111eb;
    return double((key ^ (key >> 31)) >> 11) * 0x1p-53;
}

} // namespace platform
