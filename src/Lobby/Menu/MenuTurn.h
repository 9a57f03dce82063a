#pragma once

#include "Host/Frame/Routine.h"

#include <QString>

//! A place in the row of what comes unasked in the lobby. It all comes only while the main menu itself is
//! what the user sees, and one thing after the other:
//!
//!     const MenuTurn turn(MenuTurn::Rating);
//!     co_await turn.comes(0.5);
//!     ask(); // in the same frame; from then on it covers the menu, which makes the others wait
//!
//! The place is held for as long as this object lives.
class MenuTurn {
public:
    //! In the order in which they come. The tutorials among them wait for the games tab.
    enum Kind { WaitingMatch, FormerPage, Rating, DailyPrize, Welcome, LotteryBanner, Banner };

    //! While it is not `isReady`, it waits and lets later ones pass.
    explicit MenuTurn(Kind kind, std::function<bool()> isReady = {});
    ~MenuTurn();
    Q_DISABLE_COPY_MOVE(MenuTurn)

    //! Whether the menu is in sight, and nobody ahead in the row.
    bool isNext() const;
    //! Ends when for that many seconds on end it has been next.
    host::Routine comes(double calmSeconds) const;

    //! Starts one of the menu's tutorials in its turn, unless the user has seen it.
    static host::Routine tutorial(Kind kind, QString id, double calmSeconds);

private:
    bool isReady() const;

    const Kind m_kind;
    const std::function<bool()> m_isReady;
};
