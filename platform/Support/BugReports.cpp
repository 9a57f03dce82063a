#include "platform/Support/BugReports.h"

#include "platform/Games/Catalogue.h"

using namespace Qt::StringLiterals;

namespace platform {

//! Of those who say what they think of the app; no part of the list.
static constexpr int Comments = -7;

static const QList<ReportBugCategory>& bugCategories() {
    static const QList<ReportBugCategory> list = [] {
        QList<ReportBugCategory> all;
        const auto add = [&](int game, const QString& text) {
            all.append({.Id = int(all.size()) + 1,
                        .Description = text,
                        .GameId = game,
                        .Priority = qint16(all.size() + 1)});
        };
        for (const QString& text :
             {u"مشکل ورود به حساب"_s, u"مشکل خرید و سکه"_s, u"مشکل گفتگو و دوستان"_s, u"پیشنهاد و نظر"_s})
            add(0, text);
        for (const GameFacts& game : catalogue::games())
            for (const QString& text : {u"بازی وسط کار متوقف شد"_s, u"قوانین بازی درست اجرا نشد"_s,
                                        u"جایزه‌ی برد را نگرفتم"_s, u"مشکل دیگر"_s})
                add(game.onlineId, text);
        return all;
    }();
    return list;
}

BugReports::BugReports(Server& server) : m_server(server) {
    server.store.keep(u"bugReports"_s, m_state);
    for (const ReportBug& report : std::as_const(m_state.reports))
        m_allowance.note(report.IdUser, limits::unitsOf(report.Body.size() + report.ExtraData.size()));
    server.routes.get(u"/api/v2/bug-reports/config"_s, this, &BugReports::getConfig, Access::Anyone);
    server.routes.get(u"/api/v2/bug-reports"_s, this, &BugReports::getOwn);
    server.routes.post(u"/api/v2/bug-reports"_s, this, &BugReports::add);
}

ReportConfig BugReports::getConfig(const Call&) const { return {bugCategories()}; }

QList<ReportBug> BugReports::getOwn(const Call& call) const {
    QList<ReportBug> own;
    for (const ReportBug& report : m_state.reports)
        if (report.IdUser == call.user) own.append(report);
    return own;
}

void BugReports::add(const Call& call, const BugReportSubmitV2Request& body) {
    const bool isKnown = body.categoryId == Comments ||
                         std::any_of(bugCategories().begin(), bugCategories().end(),
                                     [&](const auto& category) { return category.Id == body.categoryId; });
    if (!isKnown) throw Refusal{400, 0, u"گزارش نامعتبر است."_s};
    m_allowance.take(call.user, limits::unitsOf(body.body.size() + body.extraData.size()),
                     m_server.clock.seconds());
    m_state.reports.append({.Id = m_state.reports.size() + 1,
                            .IdReportBugCategory = body.categoryId,
                            .Body = body.body,
                            .RegisterDateTime = m_server.clock.now(),
                            .IdUser = call.user,
                            .IdRoom = body.roomId,
                            .IdPresent = body.presentId,
                            .ExtraData = body.extraData,
                            .StateIn = body.stateIn,
                            .BundleVersionCode = body.bundleVersionCode});
}

} // namespace platform
