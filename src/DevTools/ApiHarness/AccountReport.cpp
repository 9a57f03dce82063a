/*
 * Sends its requests one after another and prints each answer, giving up at the first one that it
 * can't do without. The token comes first: logIn() gets a missing one and renewToken() replaces a
 * refused one, and both hand the result to AuthSession before the next request goes out. Answers
 * that carry an error pass through accept(), which prints it.
 */
#include "DevTools/ApiHarness/AccountReport.h"

#include "Network/Api/WebApiClient/AuthSession.h"
#include "Network/Api/WebApiClient/RoomApi.h"
#include "Network/Api/WebApiClient/TokenApi.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "Network/Api/WebApiClient/VelkApi.h"

static QString textOf(std::optional<qint64> value) {
    // The dash keeps an absent value apart from a real 0.
    return value ? QString::number(*value) : QStringLiteral("-");
}

QCoro::Task<bool> AccountReport::show() {
    if (!m_app.userData()->token) {
        if (!co_await logIn()) co_return false;
    }

    // The one question whose answer says why it failed tells whether the token is still good
    auto room = co_await RoomApi(m_app).GetCurrentAsync();
    // Only an authentication error leads to a renewal, and only once: the repeated answer goes to
    // accept() like a first one.
    if (room.ErrorKind() == ApiErrorKind::Auth) {
        if (!co_await renewToken()) co_return false;
        room = co_await RoomApi(m_app).GetCurrentAsync();
    }
    if (!accept("Session", room)) co_return false;

    const auto user = co_await UserApi(m_app).GetMeAsync();
    if (!user) co_return false;
    m_print(QStringLiteral("User %1: %2 (%3)").arg(QString::number(user->Id), user->Username, user->Name));

    VelkApi market(m_app);
    const auto wallet = co_await market.GetUserMainUnits();
    // An empty wallet prints nothing and doesn't end the report, unlike a missing market config.
    for (const UserMainUnit& balance : wallet)
        m_print(
            QStringLiteral("Wallet: unit %1, %2").arg(textOf(balance.IdMainUnit), textOf(balance.Amount)));
    const auto config = co_await market.GetMarketConfig();
    if (!config) co_return false;
    for (const MainUnitShopItem& item : config->ShopItems)
        m_print(QStringLiteral("Shop %1: %2, %3 of unit %4 for %5, market %6")
                    .arg(QString::number(item.Id), item.Name, textOf(item.Amount), textOf(item.IdMainUnit),
                         textOf(item.CurrencyPrice), textOf(item.MarketPlatformId)));
    co_return true;
}

QCoro::Task<bool> AccountReport::logIn() {
    const auto login = co_await TokenApi(m_app).AuthenticateDeviceAsync();
    // Success doesn't imply a value, so both are checked before the value is applied.
    if (!accept("Login", login) || !login.Value()) co_return false;
    co_await AuthSession::ApplyAsync(m_app, login.Value(), false);
    co_return true;
}

QCoro::Task<bool> AccountReport::renewToken() {
    // To be called only while the user data holds a token, whose refresh part is sent here.
    const auto login = co_await TokenApi(m_app).RequestRefresh(m_app.userData()->token->RefreshToken);
    // A pair with an empty access token counts as a failure too, so that it doesn't replace the
    // stored one.
    if (!accept("Token refresh", login) || !login.Value() || login.Value()->accessToken.isEmpty())
        co_return false;
    AuthSession::ApplyTokenPair(m_app, login.Value()->ToToken());
    m_print(QStringLiteral("Token renewed"));
    co_return true;
}

bool AccountReport::accept(const char* what, const ApiOutcome& result) const {
    if (!result.IsSuccess())
        m_print(QStringLiteral("%1 failed: %2, HTTP %3, %4")
                    .arg(QLatin1String(what), nameOf(result.ErrorKind()),
                         QString::number(result.HttpStatus()), result.Error()));
    return result.IsSuccess();
}
