#pragma once

#include "Core/Records/Api/Market.h"
#include "platform/Server/Allowance.h"
#include "platform/Server/Server.h"

namespace platform {

struct BugReportsState {
    Q_GADGET
    FIELD(QList<ReportBug>, reports);
};

class BugReports {
public:
    explicit BugReports(Server& server);

    const QList<ReportBug>& reports() const { return m_state.reports; }

private:
    ReportConfig getConfig(const Call& call) const;
    QList<ReportBug> getOwn(const Call& call) const;
    void add(const Call& call, const BugReportSubmitV2Request& body);

    Server& m_server;
    BugReportsState m_state;
    Allowance m_allowance;
};

} // namespace platform
