#pragma once

#include "platform/Server/RateLimit.h"

namespace platform {

//! How much more each user, and all together, may write of something that is kept for good.
class Allowance {
public:
    //! Counts what was stored before.
    void note(int user, int units) {
        m_ofUsers[user] += units;
        m_ofAll += units;
    }
    //! Counts something new, or refuses the call. The last thing to ask before it is stored.
    void take(int user, int units, double now);

private:
    RateLimit m_rate{limits::ToStaff.rate};
    QHash<int, int> m_ofUsers;
    int m_ofAll = 0;
};

} // namespace platform
