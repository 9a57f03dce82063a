/*
 * Keeps the shown balances in step with a reward that a page claims. A RewardClaim notes the user
 * and the wallet when it is made and watches whether the page gets hidden; isLate then tells
 * whether the result still has its page. credit changes the shared wallet and fly plays the
 * animation, while readWallet has the wallet view load the balances anew.
 */
#include "Domain/Rewards/RewardWallet.h"

#include "Core/App/VelkManager.h"
#include "Domain/Rewards/DailyRewardsAttentionIndicator.h"
#include "Logging/VelkLog.h"
#include "UI/Currency/CurrencyAnimationManager.h"
#include "UI/Currency/WalletView.h"
#include "UI/Panels/UiManager.h"

#include <algorithm>

namespace rewards {

static UserData* userData() {
    const VelkManager* root = VelkManager::Instance();
    return root ? root->userData.get() : nullptr;
}

static const UserMainUnit* rowOf(const List<UserMainUnit>& wallet, int mainUnit) {
    const auto row = std::find_if(wallet.begin(), wallet.end(),
                                  [=](const UserMainUnit& unit) { return unit.IdMainUnit == mainUnit; });
    // Points into the list itself, so it holds only until the list changes.
    return row == wallet.end() ? nullptr : &*row;
}

static qint64 amountIn(const List<UserMainUnit>& wallet, int mainUnit) {
    const UserMainUnit* row = rowOf(wallet, mainUnit);
    return row ? row->Amount.value_or(0) : 0;
}

static bool isSame(const List<UserMainUnit>& one, const List<UserMainUnit>& other) {
    return std::equal(one.begin(), one.end(), other.begin(), other.end(), [](const auto& a, const auto& b) {
        return a.IdMainUnit == b.IdMainUnit && a.Amount == b.Amount;
    });
}

qint64 balance(int mainUnit) {
    const UserData* data = userData();
    return data ? amountIn(data->userMainUnit, mainUnit) : 0;
}

// The tag is taken by value because the task can outlive the caller's argument.
static QCoro::Task<> readInto(WalletView* wallet, QString tag) {
    try {
        co_await wallet->GetUserMainUnit();
    } catch (const host::Cancelled&) {
    } catch (const std::exception& error) {
        VelkLog::Warning(tag + " MainUnit refresh failed: " + QString::fromUtf8(error.what()));
    }
}

void readWallet(const char* tag) {
    const UiManager* panels = UiManager::Instance();
    if (auto* wallet = panels ? panels->panel<WalletView>(PanelType::PanelMainMenu20) : nullptr)
        host::detach(readInto(wallet, QLatin1String(tag)));
}

RewardClaim::RewardClaim(host::SceneComponent* page)
    : m_page(page), m_user(ownUserId()),
      m_before(userData() ? userData()->userMainUnit : List<UserMainUnit>()), m_expected(m_before),
      m_watch(QObject::connect(page->object(), &host::SceneObject::activeInSceneChanged, page,
                               [this] { m_wasHidden = true; })) {}

// The watching lambda holds this claim's address, and the page may live longer, so the connection
// must end here.
RewardClaim::~RewardClaim() { QObject::disconnect(m_watch); }

bool RewardClaim::isLate() const {
    // A page that was hidden and came back is late as well, since m_wasHidden is never reset.
    if (m_page && m_page->isShown() && !m_wasHidden && m_user == ownUserId()) return false;
    readWallet();
    DailyRewardsAttentionIndicator::NotifyRewardsChanged();
    return true;
}

qint64 RewardClaim::before(int mainUnit) const { return amountIn(m_before, mainUnit); }

void RewardClaim::credit(int mainUnit, std::optional<qint64> amount) {
    UserData* data = userData();
    // If the wallet was changed elsewhere since, it may already contain the reward, and adding
    // would count it twice.
    if (!data || !isSame(data->userMainUnit, m_expected)) return;
    for (UserMainUnit& row : data->userMainUnit) {
        if (row.IdMainUnit != mainUnit) continue;
        // 120 and 30 give 150; if either is unknown, the sum is unknown too.
        row.Amount = row.Amount && amount ? std::optional(*row.Amount + *amount) : std::nullopt;
        break;
    }
    // Lets a second credit of the same claim pass the comparison above.
    m_expected = data->userMainUnit;
}

void RewardClaim::fly(const QQuickItem* from, int mainUnit, qint64 amount, int mostIcons) {
    auto* flights = CurrencyAnimationManager::Instance();
    if (!flights || !from || mainUnit < Coin || mainUnit > Level) {
        readWallet();
        return;
    }
    const QPointF middle = from->mapToScene({from->width() / 2, from->height() / 2});
    // With mostIcons at 10, an amount of 500 gives 10 icons and 3 gives 3. mostIcons must not be
    // negative, as std::clamp needs ordered bounds.
    const int icons = int(std::clamp<qint64>(amount, 0, mostIcons));
    // The balance from before the claim is passed, since credit may have raised the current one.
    flights->PlayFromTransformToDefaultCurrencyPos(CurrencyType(mainUnit - 1), middle, icons, amount,
                                                   before(mainUnit));
}

} // namespace rewards
