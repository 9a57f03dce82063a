/*
 * Gives the two task helpers that need no template argument their bodies: a wait for a list of
 * tasks and a cancellable pause.
 */
#include "Host/Tasks/Detach.h"

namespace host {

template void detach(QCoro::Task<void> task, QString what);

QCoro::Task<> whenAll(std::vector<QCoro::Task<>> tasks) {
    std::exception_ptr error;
    for (QCoro::Task<>& task : tasks) {
        try {
            co_await task;
        } catch (...) {
            // Only the first exception is kept; the loop still awaits the other tasks.
            if (!error) error = std::current_exception();
        }
    }
    if (error) std::rethrow_exception(error);
}

QCoro::Task<> delay(RealTime::Duration duration, CancellationToken token) {
    token.throwIfCancelled();
    const Completion<> over;
    const RealTimer timer = RealTime::after(duration, [over] { over.complete(); });
    const auto cancellation = token.onCancel([over] { over.cancel(); });
    co_await over;
}

} // namespace host
