#pragma once

#include "Host/Device/ScreenWake.h"

#include <QObject>
#include <QString>

#include <optional>

namespace host {

//! Asks the desktop's screen saver to hold back. It does so for as long as the app lives.
class DesktopScreenWake final : public QObject, public ScreenWake {
    Q_OBJECT

public:
    //! The session's bus, unless there is none.
    DesktopScreenWake();
    //! Any connection to a bus, by its name.
    explicit DesktopScreenWake(const QString& bus) : m_bus(bus) {}

    void keepAwake(bool awake) override;

private:
    //! Asks for what is wanted now, one question at a time.
    void ask();

    QString m_bus;              //!< empty for none
    std::optional<uint> m_hold; //!< what the screen saver has given for holding back
    bool m_isWanted = false, m_isAsking = false;
};

} // namespace host
