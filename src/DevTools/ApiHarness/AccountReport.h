#pragma once

#include "Network/Api/WebApi/ApiContext.h"
#include "Network/Api/WebApi/ApiResult.h"

#include <functional>

//! Reads what the server keeps for this device's account and reports it in lines of text. Logs in when there
//! is no token, and renews one that the server no longer accepts.
class AccountReport {
public:
    AccountReport(ApiContext app, std::function<void(const QString&)> print)
        : m_app(std::move(app)), m_print(std::move(print)) {}

    //! User, wallet and shop. False, with the reason reported, when the server gives no login or no user.
    QCoro::Task<bool> show();

private:
    QCoro::Task<bool> logIn();
    QCoro::Task<bool> renewToken();
    bool accept(const char* what, const ApiOutcome& result) const;

    ApiContext m_app;
    std::function<void(const QString&)> m_print;
};
