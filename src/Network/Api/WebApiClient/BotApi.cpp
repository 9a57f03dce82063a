/*
 * Fetches the server's bots with one request made through GetOffThread.
 */
#include "Network/Api/WebApiClient/BotApi.h"

#include "Network/Api/WebApiClient/ApiRoutes.h"

QCoro::Task<List<Bot>> BotApi::GetAllBot() { return GetOffThread<List<Bot>>(ApiRoutes::GetBot); }
