#pragma once

#include "Host/Device/DeviceOutcome.h"

#include <QString>
#include <QUrl>

namespace host {

//! A page inside a market app.
struct MarketIntent {
    enum class Action { View, Edit };
    Action action = Action::View;
    QUrl uri;
    //! The market app that alone may take it; empty lets the user choose among those that can.
    QString package;
};

//! Opens links outside the app.
class Links {
public:
    virtual ~Links() = default;

    //! Opens web pages, phone numbers, mail addresses and market pages (http, https, tel, mailto, market).
    //! Anything else is refused as Failed: links come from servers and other people.
    DeviceOutcome open(const QString& link);
    DeviceOutcome openMarket(const MarketIntent& intent);

protected:
    virtual DeviceOutcome openChecked(const QUrl& url) = 0;
    virtual DeviceOutcome openMarketChecked(const MarketIntent& intent) = 0;
};

} // namespace host
