#include "Host/Tasks/WorkerPool.h"

#include <QCoreApplication>
#include <QThreadPool>

#include <algorithm>
#include <atomic>

namespace host {
namespace {

struct Pool {
    QThreadPool threads;
    std::atomic<int> unfinished = 0;

    Pool() {
        // Much of the work waits for the disk, so a small machine gets some threads more than it has cores
        threads.setMaxThreadCount(std::max(4, QThread::idealThreadCount()));
    }
};

Pool& pool() {
    static auto* pool = new Pool; // never destroyed: that would wait for work without a limit
    return *pool;
}

//! What still runs uses static objects, and they go soon. Only a disk that hangs takes longer.
void waitForTheLast() {
    constexpr int limit = 10'000;
    pool().threads.waitForDone(limit);
}

void waitAtTheEnd() { qAddPostRoutine(waitForTheLast); }
Q_COREAPP_STARTUP_FUNCTION(waitAtTheEnd)

} // namespace

void startOnWorker(std::function<void()> work) {
    ++pool().unfinished;
    pool().threads.start([work = std::move(work)]() mutable {
        work();
        work = nullptr;
        --pool().unfinished;
    });
}

bool isWorkerPoolIdle() { return pool().unfinished == 0; }

} // namespace host
