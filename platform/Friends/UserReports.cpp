/*
 * Offers the reasons for a complaint and takes complaints in. A submitted report is checked field
 * by field, then compared with the caller's earlier ones for repeats and for limits by hour and
 * day, and is stored at the end. The text it holds is charged to the user's allowance, which is
 * rebuilt from the stored reports at the start.
 */
#include "platform/Friends/UserReports.h"

using namespace Qt::StringLiterals;

namespace platform {

using namespace Velk::Model::Friend;

// Both the list sent to clients and the check in submit use this, so a reason added here is
// accepted at once.
static const QList<ReportReasonDto>& reasons() {
    const auto reason = [](ReportReasonCode code, const QString& label) {
        return ReportReasonDto{.code = quint8(code), .label = label};
    };
    static const QList<ReportReasonDto> list = {
        reason(ReportReasonCode::Spam, u"هرزنامه یا تبلیغ"_s),
        reason(ReportReasonCode::HarassmentOrBullying, u"آزار یا قلدری"_s),
        reason(ReportReasonCode::HateSpeech, u"نفرت‌پراکنی"_s),
        reason(ReportReasonCode::SexualOrInappropriateContent, u"محتوای نامناسب"_s),
        reason(ReportReasonCode::ThreatsOrViolence, u"تهدید یا خشونت"_s),
        reason(ReportReasonCode::ImpersonationOrFakeProfile, u"حساب جعلی"_s),
        reason(ReportReasonCode::CheatingOrUnfairPlay, u"تقلب در بازی"_s),
        reason(ReportReasonCode::ScamOrFraud, u"کلاه‌برداری"_s),
        reason(ReportReasonCode::OffensiveProfile, u"نام یا تصویر زننده"_s),
        reason(ReportReasonCode::PrivacyViolation, u"نقض حریم خصوصی"_s),
        reason(ReportReasonCode::Other, u"دلیل دیگر"_s),
    };
    return list;
}

// Only the two free texts count. The constructor and submit must measure alike, or a restart would
// change what a user has used up.
static int unitsOfReport(const SubmitUserReportBody& report) {
    return limits::unitsOf(report.sourceId.size() + report.description.size());
}

UserReports::UserReports(Server& server, Accounts& accounts) : m_server(server), m_accounts(accounts) {
    server.store.keep(u"userReports"_s, m_state);
    for (const UserReport& report : std::as_const(m_state.reports))
        m_allowance.note(report.userId, unitsOfReport(report.report));
    server.routes.get(u"/api/v2/user-reports/reasons"_s, this, &UserReports::getReasons);
    server.routes.post(u"/api/v2/user-reports"_s, this, &UserReports::submit);
}

QList<ReportReasonDto> UserReports::getReasons(const Call&) const { return reasons(); }

SubmitUserReportResult UserReports::submit(const Call& call, const SubmitUserReportBody& body) {
    using namespace UserReportErrorCodes;
    if (body.reportedUserId == call.user)
        throw Refusal{400, CannotReportSelf, u"نمی‌توانی خودت را گزارش کنی."_s};
    if (!m_accounts.find(body.reportedUserId)) throw Refusal{404, ReportedUserNotFound, u"کاربر پیدا نشد."_s};
    if (std::none_of(reasons().begin(), reasons().end(),
                     [&](const ReportReasonDto& reason) { return reason.code == body.reasonCode; }))
        throw Refusal{400, InvalidReason, u"دلیل گزارش نامعتبر است."_s};
    // Other is tested by itself; the remaining source types must lie between Profile and
    // MatchResult, both included.
    if (body.sourceType != quint8(ReportSourceType::Other) &&
        (body.sourceType < quint8(ReportSourceType::Profile) ||
         body.sourceType > quint8(ReportSourceType::MatchResult)))
        throw Refusal{400, InvalidSource, u"منبع گزارش نامعتبر است."_s};
    if (body.description.size() > UserReportLimits::DescriptionMaxLength)
        throw Refusal{400, DescriptionTooLong, u"توضیح بیش از اندازه بلند است."_s};

    const DateTime now = m_server.clock.now();
    int lastHour = 0, lastDay = 0;
    for (const UserReport& report : m_state.reports) {
        if (report.userId != call.user) continue;
        const double hours = (now - report.time).totalHours();
        // A comparison adds 0 or 1: a report five hours old counts for the day but not for the
        // hour.
        lastHour += hours < 1;
        lastDay += hours < 24;
        // A repeat within a day is reported as success and not stored. Source type and description
        // aren't compared, so a new wording alone is still a repeat. Being inside the loop, this
        // can answer before the limits are looked at.
        if (hours < 24 && report.report.reportedUserId == body.reportedUserId &&
            report.report.reasonCode == body.reasonCode && report.report.sourceId == body.sourceId)
            return {.success = true, .wasDuplicate = true};
    }
    if (lastHour >= UserReportLimits::ReportsPerHour || lastDay >= UserReportLimits::ReportsPerDay)
        throw Refusal{
            429, RateLimited,
            u"گزارش‌های زیادی فرستاده‌ای. بعداً دوباره امتحان کن."_s,
            3600};
    // Charged before the report is appended, so if this throws, nothing is stored.
    m_allowance.take(call.user, unitsOfReport(body), m_server.clock.seconds());
    m_state.reports.append({.userId = call.user, .report = body, .time = now});
    return {.success = true};
}

} // namespace platform
