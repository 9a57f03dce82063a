#pragma once

#include "Core/Records/Field.h"

#include <QMutex>

#include <chrono>
#include <functional>

class QObject;

namespace platform {

//! What goes wrong with requests. All that is set applies together: a delayed answer may also be malformed.
struct Fault {
    Q_GADGET
    FIELD(QString, route);            //!< start of the paths it hits; null: every one
    FIELD(int, times) = -1;           //!< how many requests it hits; below 0: all until it is cleared
    FIELD(int, delayMs) = 0;          //!< before the answer or the drop
    FIELD(bool, drop) = false;        //!< closes the connection without an answer
    FIELD(int, status) = 0;           //!< of the answer; 0: as it would be, or 200 with a body
    FIELD(QString, retryAfter);       //!< header of that name, as it stands
    FIELD(QString, body);             //!< in place of the real answer's, as it stands
    FIELD(bool, takesEffect) = false; //!< whether the server still does what was asked before it fails
};

//! The faults that are switched on. Any thread may change them.
class Faults {
public:
    void add(const Fault& fault);
    void clear();

    //! The oldest fault that hits a request to this path; counts as one of its times.
    std::optional<Fault> next(const QString& path);

    //! Delays are measured by this clock from now on, which may be slower than the machine's. It is asked on
    //! the server's thread.
    using Clock = std::function<std::chrono::nanoseconds()>;
    void setClock(const Clock& clock);
    //! Calls back on this thread once the delay is over, unless the owner is gone by then.
    void after(int delayMs, QObject* owner, const std::function<void()>& callback);

private:
    QMutex m_mutex;
    Clock m_clock;
    QList<Fault> m_faults;
};

} // namespace platform
