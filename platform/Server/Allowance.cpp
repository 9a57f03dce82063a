#include "platform/Server/Allowance.h"

#include "platform/Server/Reply.h"

using namespace Qt::StringLiterals;

namespace platform {

void Allowance::take(int user, int units, double now) {
    if (m_ofUsers.value(user) + units > limits::ToStaff.ofUser || m_ofAll + units > limits::ToStaff.ofAll)
        throw Refusal{409, 0, u"جایی برای پیام تازه نمانده است."_s};
    if (const int wait = m_rate.take(user, now))
        throw Refusal{429, 0, u"پیام‌های زیادی فرستاده‌ای. کمی صبر کن."_s,
                      wait};
    note(user, units);
}

} // namespace platform
