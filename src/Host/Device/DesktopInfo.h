/*
 * Hands out facts gathered once at construction from a stored copy, and works out at each call the
 * values that can change.
 */
#pragma once

#include "Host/Device/DeviceInfo.h"

namespace host {

class DesktopInfo final : public DeviceInfo {
public:
    explicit DesktopInfo(const AppIdentity& app);

    const DeviceFacts& facts() const override { return m_facts; }
    QSize screenPixels() const override;
    QString timeZone() const override;
    int utcOffsetMinutes() const override;
    Reachability reachability() const override;

private:
    DeviceFacts m_facts;
};

} // namespace host
