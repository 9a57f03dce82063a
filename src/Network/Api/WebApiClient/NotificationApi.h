#pragma once

#include "Core/Records/Model/Notification.h"
#include "Network/Api/WebApi/WebApiBase.h"

//! The reminders that the app is to plan on the device.
class NotificationApi : public WebApiBase {
public:
    explicit NotificationApi(ApiContext app) : WebApiBase(std::move(app)) {}

    Result<List<Velk::Model::Notification::NotificationScheduleItem>>
    GetNotificationScheduleAsync(const host::CancellationToken& ct = {});
};
