#pragma once

#include "Host/Device/DeviceOutcome.h"

#include <QString>

namespace host {

//! The system's sheet on which the user picks an app that is to take a text.
class ShareSheet {
public:
    virtual ~ShareSheet() = default;

    //! Done means that the sheet opened: nothing tells whether the user then shared. An empty text fails.
    DeviceOutcome share(const QString& text, const QString& subject = {}) {
        return text.isEmpty() ? DeviceOutcome::Failed : open(text, subject);
    }

protected:
    virtual DeviceOutcome open(const QString& text, const QString& subject) = 0;
};

} // namespace host
