/*
 * Gives the tests a clock that they move by hand, and helpers that run coroutines to their end on
 * it. SteppedHours ties AttributionTime to the stepped real time, so timestamps and delays advance
 * together. Both await overloads and pass go through waitFor, which lets ready work finish before
 * it moves the clock.
 */
#pragma once

#include "Domain/Attribution/Testing/InMemoryAttributionEventStore.h"
#include "Domain/Attribution/Testing/MockAttributionProvider.h"
#include "Domain/Attribution/VelkAttributionManager.h"
#include "Host/Tasks/WorkerPool.h"

#include <gtest/gtest.h>

#include <QCoreApplication>

//! Time that moves only while something is waited for, and never while files are written.
class SteppedHours {
public:
    SteppedHours() {
        AttributionTime::use([start = DateTime::utcNow(), from = host::RealTime::now()] {
            // Dividing by 100 gives TimeSpan units: 1000 counts of real time become 10 of them.
            return start + TimeSpan((host::RealTime::now() - from).count() / 100);
        });
    }
    ~SteppedHours() { AttributionTime::use({}); }

    void pass(host::RealTime::Duration duration) {
        waitFor([] { return false; }, duration);
    }

    bool waitFor(const std::function<bool()>& holds, host::RealTime::Duration limit = std::chrono::hours(1)) {
        const auto end = host::RealTime::now() + limit;
        auto step = std::chrono::milliseconds(1);
        for (int idle = 0; !holds(); ++idle) {
            host::MainThread::drain();
            QCoreApplication::processEvents();
            if (!host::isWorkerPoolIdle()) {
                // Work in the pool may post more to this thread, so the count of idle rounds
                // starts again.
                idle = 0;
                std::this_thread::sleep_for(std::chrono::microseconds(100));
            } else if (idle > 3) {
                if (host::RealTime::now() >= end) return holds();
                m_time.advance(std::min<host::RealTime::Duration>(step, end - host::RealTime::now()));
                // Steps go 1, 2, 4 up to 256 ms and then stay at 500 ms, so short delays are met
                // closely and long ones cost few rounds.
                step = std::min(step * 2, std::chrono::milliseconds(500));
                idle = 0;
            }
        }
        return true;
    }

    template <class T>
    T await(QCoro::Task<T> task) {
        const auto result = std::make_shared<std::optional<T>>();
        // The lambda captures nothing: its parameters live on in the coroutine frame, while
        // captures would end with the temporary lambda.
        host::detach([](QCoro::Task<T> running, std::shared_ptr<std::optional<T>> to) -> QCoro::Task<> {
            T value = co_await running;
            to->emplace(std::move(value));
        }(std::move(task), result));
        if (!waitFor([&] { return result->has_value(); })) throw std::runtime_error("it never ended");
        return std::move(**result);
    }
    void await(QCoro::Task<> task) {
        const host::Completion<> done = host::share(std::move(task));
        if (!waitFor([&] { return done.isDone(); })) throw std::runtime_error("it never ended");
    }

private:
    host::SteppedRealTime m_time;
};
