#include "Network/Api/WebApiClient/UserReportsApi.h"

#include "Network/Api/WebApiClient/ApiRoutes.h"

using host::CancellationToken;
using namespace Velk::Model::Friend;

QCoro::Task<ApiResult<List<ReportReasonDto>>> UserReportsApi::GetReasonsAsync(const CancellationToken& ct) {
    return GetAsync<List<ReportReasonDto>>(ApiRoutes::UserReportsReasons(), {.ct = ct});
}

QCoro::Task<ApiResult<SubmitUserReportResult>>
UserReportsApi::SubmitReportAsync(const SubmitUserReportBody& body, const CancellationToken& ct) {
    return PostAsync<SubmitUserReportResult>(ApiRoutes::UserReportsSubmit(), body, {.ct = ct});
}

QCoro::Task<ApiResult<SubmitUserReportResult>>
UserReportsApi::SubmitReportAsync(int reportedUserId, quint8 reasonCode, ReportSourceType sourceType,
                                  const QString& sourceId, const QString& description,
                                  const CancellationToken& ct) {
    return SubmitReportAsync(SubmitUserReportBody{.reportedUserId = reportedUserId,
                                                  .reasonCode = reasonCode,
                                                  .sourceType = quint8(sourceType),
                                                  .sourceId = sourceId,
                                                  .description = description},
                             ct);
}
