#pragma once

namespace host {

//! Keeps the screen on while nobody touches it.
class ScreenWake {
public:
    virtual ~ScreenWake() = default;
    virtual void keepAwake(bool awake) = 0;
};

} // namespace host
