#pragma once

#include "Core/Records/Economy.h"
#include "Domain/Rewards/WalletCounter.h"
#include "Host/Scene/Ref.h"

#include <QQuickItem>

//! What everything that gives rewards shares: the wallet at hand, and the way of a prize into it.
namespace rewards {

enum MainUnit : int {
    Coin = 1,
    Gem = 2,
    Ticket = 3,
    Rank = 4,
    Level = 5,
    SpinnerTicket = 6,
    WatchedVideo = 7
};

//! What the wallet holds of a main unit; 0 where it has no such row.
qint64 balance(int mainUnit);
//! Reads the wallet from the server again. `tag` begins the warning when that breaks.
void readWallet(const char* tag = "[Rewards]");

//! The claim of one reward, from the tap until it flies:
//!
//!     RewardClaim claim(this);
//!     const auto answer = co_await whileAlive(this, api->Claim());
//!     if (claim.isLate()) co_return;                   // the page was left meanwhile
//!     if (!answer) { readWallet(); co_return; }         // the server may have paid all the same
//!     claim.credit(Coin, answer->value);
//!     claim.fly(picture, Coin, answer->value, 10);
//!
//! It remembers the wallet of the tap. When a newer one came from the server since then, that one has the
//! prize already, and nothing is added to it.
class RewardClaim {
public:
    explicit RewardClaim(host::SceneComponent* page);
    ~RewardClaim();
    Q_DISABLE_COPY_MOVE(RewardClaim)

    //! Whether the page was hidden since the tap, though it may be back, or the user is another one. Then the
    //! page shows nothing of the answer, and the wallet is read.
    bool isLate() const;
    //! What there was of a unit at the tap.
    qint64 before(int mainUnit) const;
    //! Adds to the wallet at hand until the server sends the next one.
    void credit(int mainUnit, std::optional<qint64> amount);
    //! Lets the prize fly to its counter, which counts on from the amount of the tap; then the wallet is
    //! read. Where the unit has no counter, it is read at once.
    void fly(const QQuickItem* from, int mainUnit, qint64 amount, int mostIcons);

private:
    const host::Ref<host::SceneComponent> m_page;
    const int m_user;
    const List<UserMainUnit> m_before;
    List<UserMainUnit> m_expected; //!< the wallet unless the server sent another one
    bool m_wasHidden = false;
    QMetaObject::Connection m_watch;
    const WalletCounter::Hold m_hold;
};

} // namespace rewards
