#pragma once

#include <QString>

#include <atomic>
#include <chrono>
#include <type_traits>

namespace Network {

//! Measuring points along the paths of a message. Built switched off: then each of them costs nothing.
class SocketPerfProbe {
public:
    static constexpr bool IsCompiledIn = false;
    static bool Enabled() { return IsCompiledIn; }
    static void SetEnabled(bool) {}
    static QString BuildSummary() { return QStringLiteral("[SocketPerf] disabled"); }

    static void RecordActionDelay(qint64) {}
    static void RecordMainActionsProcessed(int) {}
    static void RecordInboundQueue(int, int, qint64) {}
    static void RecordInboundDelay(qint64) {}
    static void RecordDelivered(int) {}
    static void RecordWireWrite(qint64, bool) {}
    static void RecordSocketCounts(int, int) {}
    static void SocketCloseRequested() {}
    static void RecordSendBufferPressure(int, double, int) {}
    static void SampleFrame(double) {}
    static void RecordSerialize(qint64) {}
    static void RecordWireWait(qint64) {}
    static void RecordInboundDepth(int) {}
    static void RecordOutboundDepth(int) {}
    static void RecordPending(int, int) {}
    static void RecordMainActionDepth(int) {}
    static void SocketOpened() {}
    static void RecordStaleConnectAbandon() {}

    //! Ticks a second.
    static constexpr qint64 StopwatchFrequency = 1'000'000'000;
    //! The time in ticks, on any thread; 0 while the probe is switched off.
    static qint64 Timestamp() {
        if (!IsCompiledIn) return 0;
        return std::chrono::nanoseconds(std::chrono::steady_clock::now().time_since_epoch()).count();
    }
    static double TicksToMs(qint64 ticks) { return double(ticks) * 1000 / StopwatchFrequency; }
    //! Raises `target` to `value`, from any thread and without a lock.
    template <class Number>
    static void UpdateMax(std::atomic<Number>& target, std::type_identity_t<Number> value) {
        Number seen = target;
        while (seen < value && !target.compare_exchange_weak(seen, value)) {
        }
    }
};

} // namespace Network
