#pragma once

#include <QHash>

namespace platform {

//! Slows down who guesses secrets. After some failures each further try has to wait, longer every time.
class GuessLimit {
public:
    explicit GuessLimit(int freeTries) : m_freeTries(freeTries) {}

    //! How many seconds this one still has to wait; 0: may try now.
    int wait(const QString& who, double now) const {
        const auto known = m_failures.constFind(who);
        return known == m_failures.cend() || now >= known->next ? 0 : int(known->next - now) + 1;
    }
    void fail(const QString& who, double now) {
        m_failures.removeIf([&](const auto& old) { return now - old->next > ForgetSeconds; });
        Failures& mine = m_failures[who];
        const int beyond = std::min(++mine.count - m_freeTries, MaxDoublings);
        mine.next = now + (beyond < 0 ? 0 : 1 << beyond);
    }
    void forgive(const QString& who) { m_failures.remove(who); }

private:
    static constexpr int MaxDoublings = 6; //!< about a minute
    static constexpr double ForgetSeconds = 3600;

    struct Failures {
        int count = 0;
        double next = 0;
    };

    const int m_freeTries;
    QHash<QString, Failures> m_failures;
};

} // namespace platform
