/*
 * Loads the board of one lottery and turns its entries into rows for QML, with the user's own row
 * apart. A showing, a new lottery id and a change of account all lead to Refresh, which loads only
 * while the component is shown. Each load takes a new version number, and an answer whose number
 * is no longer current is dropped, also after hiding. The id of the board on show decides whether
 * old rows may stay during a load and after a failure.
 */
#include "Lobby/Lottery/LotteryLeaderboardController.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Network/Api/WebApiClient/AccountChange.h"
#include "Network/Api/WebApiClient/VelkApi.h"

using namespace Qt::StringLiterals;

void LotteryLeaderboardController::onCreated() {
    connect(&AccountChange::instance(), &AccountChange::happened, this, [this] {
        // Goes first, so that a failed load for the new account ends in Error and not in the
        // former account's board.
        clear();
        Refresh();
    });
}

void LotteryLeaderboardController::SetLotteryId(int lotteryId) {
    _lotteryId = lotteryId;
    Refresh();
}

void LotteryLeaderboardController::Refresh() {
    if (isShown()) host::detach(LoadAsync(), "lottery leaderboard");
}

void LotteryLeaderboardController::ShowState(State state) {
    m_state = state;
    emit stateChanged();
}

void LotteryLeaderboardController::clear() {
    m_rows.clear();
    m_me.clear();
    _shownLotteryId = 0;
    emit rowsChanged();
}

QCoro::Task<> LotteryLeaderboardController::LoadAsync() {
    // The panel's lottery goes before the id set here, which serves only while the panel gives
    // none above 0.
    const int shown = lotteryEvent ? lotteryEvent->CurrentLotteryId() : 0;
    const int id = shown > 0 ? shown : _lotteryId;
    const int version = ++_requestVersion;
    if (id != _shownLotteryId || id < 1) clear();
    if (id < 1) {
        ShowState(Error);
        co_return;
    }
    ShowState(Loading);
    std::optional<LotteryLeaderboardResponse> board;
    if (const VelkManager* root = VelkManager::Instance(); root && root->velkApi)
        board = co_await whileAlive(this, root->velkApi->GetLotteryLeaderboard(id));
    if (version != _requestVersion) co_return;
    if (board) {
        _shownLotteryId = id;
        Build(*board);
    } else if (_shownLotteryId == 0) {
        // No board of this lottery is left to fall back on, since clear() dropped what belonged to
        // another.
        ShowState(Error);
    } else {
        // The earlier board is still there, so its state comes back in place of Loading.
        ShowState(m_rows.isEmpty() ? Empty : Board);
    }
}

static QVariantMap row(const std::shared_ptr<User>& user, qint64 tickets, bool isSelf) {
    const QString name = user ? user->Name : QString(), username = user ? user->Username : QString();
    return {{u"ticketAmount"_s, tickets},
            {u"name"_s, name.isEmpty() ? username : name},
            {u"username"_s, username},
            {u"user"_s, QVariant::fromValue(user && user->Id ? user : nullptr)},
            {u"isSelf"_s, isSelf}};
}

void LotteryLeaderboardController::Build(const LotteryLeaderboardResponse& response) {
    const std::shared_ptr<User> self = VelkManager::Instance()->userData->user;
    m_rows.clear();
    for (const LotteryLeaderboardEntry& entry : response.Top) {
        if (entry.Rank == 0) continue; // null in the answer
        std::shared_ptr<User> user;
        if (entry.User) {
            user = std::make_shared<User>();
            user->Id = entry.User->Id;
            user->Name = entry.User->Name;
            user->Username = entry.User->Username;
            user->Avatar = entry.User->Avatar;
        }
        // Without the test for 0, a user without an id would match entries without one.
        const bool isSelf = user && self && self->Id != 0 && user->Id == self->Id;
        QVariantMap player = row(user, entry.TicketAmount, isSelf);
        player[u"rank"_s] = entry.Rank;
        m_rows.append(player);
    }
    m_me.clear();
    if (response.Me) {
        // The name and user come from the local account; the answer adds only the tickets and the
        // rank.
        QVariantMap own = row(self, response.Me->TicketAmount, true);
        if (response.Me->Rank) own[u"rank"_s] = *response.Me->Rank;
        m_me = own;
    }
    emit rowsChanged();
    ShowState(m_rows.isEmpty() ? Empty : Board);
}
