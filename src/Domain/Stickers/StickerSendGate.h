#pragma once

#include "Host/Frame/DeviceTime.h"

#include <deque>

//! The limit on stickers that the user sends, wherever: 20 in any 10 seconds.
class StickerSendGate {
public:
    static constexpr double WindowSeconds = 10;

    //! True when a sticker may be sent now, which then counts.
    static bool TryConsume() {
        const double now = host::unscaledNow();
        while (!Sends.empty() && now - Sends.front() > WindowSeconds)
            Sends.pop_front();
        if (Sends.size() >= 20) return false;
        Sends.push_back(now);
        return true;
    }

private:
    inline static std::deque<double> Sends;
};
