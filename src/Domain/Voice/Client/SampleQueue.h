#pragma once

#include <QElapsedTimer>

#include <mutex>
#include <vector>

//! Samples of one channel on their way from one thread to another. Never allocates once it is made, and holds
//! its lock only to copy.
class SampleQueue {
public:
    //! Of more than `most` samples the oldest go: sound that waits too long is better lost. After running dry
    //! it is silent until `cushion` samples have gathered, so that packets may come unevenly.
    explicit SampleQueue(int most, int cushion = 0) : m_ring(size_t(most)), m_cushion(cushion) {}

    void write(const float* samples, int count);
    //! Fills up with silence.
    void read(float* samples, int count);
    //! All of them or none.
    bool take(float* samples, int count);
    void clear();
    //! Whether anything was read in the last second.
    bool isRead() const;

private:
    void copyOut(float* samples, int count);

    mutable std::mutex m_mutex;
    std::vector<float> m_ring;
    const int m_cushion;
    size_t m_first = 0;
    int m_count = 0;
    bool m_isDry = true;
    float m_last = 0;
    QElapsedTimer m_lastRead;
};
