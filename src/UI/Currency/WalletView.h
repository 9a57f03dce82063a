#pragma once

#include <QCoro/QCoroTask>

//! The panel that shows the wallet. The main menu implements it.
class WalletView {
public:
    virtual ~WalletView() = default;
    //! Reads the wallet from the server again and shows it.
    virtual QCoro::Task<> GetUserMainUnit() = 0;
};
