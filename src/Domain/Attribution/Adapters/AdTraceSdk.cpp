/*
 * Holds the one AdTraceSdk that the process uses, and the recorder that fills its place until
 * another is handed to use(). The recorder writes each call into bounded lists, so they can be
 * read back without any network.
 */
#include "Domain/Attribution/Adapters/AdTraceSdk.h"

#include "Logging/VelkLog.h"

static std::shared_ptr<AdTraceSdk>& inUse() {
    static std::shared_ptr<AdTraceSdk> sdk = std::make_shared<RecordingAdTrace>();
    return sdk;
}

AdTraceSdk& AdTraceSdk::current() { return *inUse(); }
void AdTraceSdk::use(std::shared_ptr<AdTraceSdk> sdk) {
    // Null puts a fresh recorder in, so current() has an object to dereference. References taken
    // from current() before the swap may dangle afterwards.
    inUse() = sdk ? std::move(sdk) : std::make_shared<RecordingAdTrace>();
}

template <class T>
static void keep(QList<T>& list, const T& entry) {
    constexpr int kept = 1000;
    // Room is made before the append: entry 1001 pushes out the first, and the size stays at 1000.
    if (list.size() >= kept) list.removeFirst();
    list.append(entry);
}

void RecordingAdTrace::note(const QString& call, bool value) {
    keep<QString>(calls, call + (value ? "=true" : "=false"));
}

void RecordingAdTrace::Start(const AdTraceConfig& config) {
    VelkLog::Info("[Attribution] Local recorder: AdTrace events stay on this device");
    started = config;
    keep<QString>(calls, "start");
}

void RecordingAdTrace::TrackEvent(const AdTraceEvent& event) {
    keep(events, event);
    keep<QString>(calls, "event " + event.token);
}

void RecordingAdTrace::TrackAdRevenue(const AdTraceAdRevenue& adRevenue) {
    keep(adRevenues, adRevenue);
    keep<QString>(calls, "adRevenue " + adRevenue.adNetwork);
}
