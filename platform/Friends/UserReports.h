/*
 * Declares the stored form of a user's complaint and the class that collects such complaints and
 * lets other code read them.
 */
#pragma once

#include "Core/Records/Model/UserReport.h"
#include "platform/Accounts/Accounts.h"
#include "platform/Server/Allowance.h"

namespace platform {

struct UserReport {
    Q_GADGET
    FIELD(int, userId) = 0;
    // The body as it was sent, against which later reports are compared.
    FIELD(Velk::Model::Friend::SubmitUserReportBody, report);
    FIELD(DateTime, time);
};

struct UserReportsState {
    Q_GADGET
    FIELD(QList<UserReport>, reports);
};

//! Complaints about other users.
class UserReports {
public:
    UserReports(Server& server, Accounts& accounts);
    // Refers to the live list, which grows with each accepted report.
    const QList<UserReport>& all() const { return m_state.reports; }

private:
    QList<Velk::Model::Friend::ReportReasonDto> getReasons(const Call& call) const;
    Velk::Model::Friend::SubmitUserReportResult submit(const Call& call,
                                                       const Velk::Model::Friend::SubmitUserReportBody& body);

    Server& m_server;
    Accounts& m_accounts;
    UserReportsState m_state;
    // Not part of the kept state; the constructor fills it from the reports.
    Allowance m_allowance;
};

} // namespace platform
