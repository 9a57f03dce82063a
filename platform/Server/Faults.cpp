#include "platform/Server/Faults.h"

#include <QTimer>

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

void Faults::setClock(const Clock& clock) {
    const QMutexLocker lock(&m_mutex);
    m_clock = clock;
}

void Faults::after(int delayMs, QObject* owner, const std::function<void()>& callback) {
    const QMutexLocker lock(&m_mutex);
    if (!m_clock || delayMs <= 0) return QTimer::singleShot(delayMs, owner, callback);
    constexpr int lookMs = 5;
    auto* timer = new QTimer(owner);
    const auto due = m_clock() + std::chrono::milliseconds(delayMs);
    QObject::connect(timer, &QTimer::timeout, timer, [timer, due, callback, clock = m_clock] {
        if (clock() < due) return;
        timer->stop();
        timer->deleteLater();
        callback();
    });
    timer->start(lookMs);
}

} // namespace platform
