#pragma once

#include "Games/Kit/TableWidget.h"

class backgamon_dice;
class backgamon_dicemanager;
class backgamon_line;

//! Room for a look ahead: lines and dice as they would be after a move.
class backgamon_FeutureLineActivity : public TableWidget {
    Q_OBJECT

public:
    using TableWidget::TableWidget;

    std::vector<backgamon_line*> LinesCopy, activeline, blockedline;
    std::vector<backgamon_dice*> dices;
    backgamon_dicemanager* dicemanager = nullptr;
};
