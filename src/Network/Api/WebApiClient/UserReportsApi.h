#pragma once

#include "Core/Records/Model/UserReport.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! Reports users to the platform.
class UserReportsApi : public WebApiBase {
public:
    using ReportReasonDto = Velk::Model::Friend::ReportReasonDto;
    using ReportSourceType = Velk::Model::Friend::ReportSourceType;
    using SubmitUserReportBody = Velk::Model::Friend::SubmitUserReportBody;
    using SubmitUserReportResult = Velk::Model::Friend::SubmitUserReportResult;

    explicit UserReportsApi(ApiContext app) : WebApiBase(std::move(app)) {}

    Result<List<ReportReasonDto>> GetReasonsAsync(const host::CancellationToken& ct = {});
    Result<SubmitUserReportResult> SubmitReportAsync(const SubmitUserReportBody& body,
                                                     const host::CancellationToken& ct = {});
    //! `sourceId` is the id of what is reported, as text.
    Result<SubmitUserReportResult> SubmitReportAsync(int reportedUserId, quint8 reasonCode,
                                                     ReportSourceType sourceType,
                                                     const QString& sourceId = {},
                                                     const QString& description = {},
                                                     const host::CancellationToken& ct = {});
};
