#pragma once

#include "Analytics/AnalyticsRecords.h"
#include "Network/Api/WebApi/WebApiBase.h"
#include "Network/Api/WebApiClient/ApiRoutes.h"
#include "Network/NetworkConfig/NetworkConfigAsset.h"

//! The client of the analytics collector, which has an address of its own.
class AnalyticsApi : public WebApiBase {
public:
    explicit AnalyticsApi(ApiContext app) : WebApiBase(std::move(app)) {}

    QCoro::Task<bool> PostEvents(const AnalyticsRequestFlatDto& request) {
        return api::isSuccess(PostAsync<NoValue>(ApiRoutes::AnalyticsPostEvent, request));
    }

protected:
    QString GetApiBaseUrl() const override {
        return app().networkConfig ? app().networkConfig->FullAnalyticsUrl() : QString();
    }
};
