#pragma once

#include "Core/Records/Field.h"

//! A currency or counter. Ids with a fixed meaning: 1 coin, 2 gem, 3 ticket, 4 rank, 5 level, 6 lucky-spinner
//! ticket, 7 video ad, 8 invite score, 9 score.
struct MainUnit {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(QString, Name);
    FIELD(QString, Description);
    FIELD(std::optional<double>, Value);
    FIELD(std::optional<qint64>, InitialAmount);
};

//! One balance of a wallet. Servers name owner and unit in two ways; both are read and both are written.
struct UserMainUnit {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(std::optional<int>, IdUser);
    FIELD(std::optional<int>, IdMainUnit);
    FIELD(std::optional<qint64>, Amount);
    FIELD_ALIAS(UserId, IdUser, Keep);
    FIELD_ALIAS(MainUnitId, IdMainUnit, Keep);
};

struct UserWinReward {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(int, IdUser) = 0;
    FIELD(std::optional<qint64>, PresentId);
    FIELD(std::optional<int>, IdMainUnit);
    FIELD(std::optional<qint64>, Amount);
};

struct DailyMainUnit {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(int, IdMainUnit) = 0;
    FIELD(std::optional<int>, TimeChangePeriod);
    FIELD(std::optional<qint64>, Amount);
};

struct TransactionDailyMainUnit {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(std::optional<int>, IdUser);
    FIELD(std::optional<int>, IdDailyMainUnit);
    FIELD(std::optional<DateTime>, ChangeDateTime);
    FIELD(std::optional<qint64>, Amount);
};

struct UserTask {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(std::optional<int>, IdUser);
    FIELD(std::optional<int>, IdTask);
    FIELD(std::optional<::DateTime>, DateTime);
};
