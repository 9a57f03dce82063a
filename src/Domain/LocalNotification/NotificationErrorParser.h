#pragma once

#include "Network/Api/WebApi/ApiV2ErrorParser.h"

//! The server's own code and text in a failed answer about reminders.
struct NotificationErrorParser : AreaErrorParser {};
