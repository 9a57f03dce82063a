#pragma once

#include <QString>

namespace Network {

//! Measuring points along the paths of a message. Built switched off: then each of them costs nothing.
class SocketPerfProbe {
public:
    static constexpr bool IsCompiledIn = false;
    static bool Enabled() { return IsCompiledIn; }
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
};

} // namespace Network
