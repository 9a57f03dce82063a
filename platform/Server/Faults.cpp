#include "platform/Server/Faults.h"

namespace platform {

void Faults::add(const Fault& fault) {
    const QMutexLocker lock(&m_mutex);
    m_faults.append(fault);
}

void Faults::clear() {
    const QMutexLocker lock(&m_mutex);
    m_faults.clear();
}

std::optional<Fault> Faults::next(const QString& path) {
    const QMutexLocker lock(&m_mutex);
    for (qsizetype i = 0; i < m_faults.size(); ++i) {
        if (m_faults[i].times == 0 || !path.startsWith(m_faults[i].route)) continue;
        if (m_faults[i].times > 0) --m_faults[i].times;
        return m_faults[i];
    }
    return {};
}

} // namespace platform
