/*
 * Lists the currencies in an enum registered with Qt, so that QML can use the values and C++ can
 * look up their names.
 */
#pragma once

#include <QMetaEnum>
#include <QObject>
#include <QtQml/qqmlregistration.h>

//! The currencies that fly. In QML and C++: `CurrencyType.Coin`, `CurrencyType::Coin`.
class CurrencyTypes : public QObject {
    Q_OBJECT
    QML_NAMED_ELEMENT(CurrencyType)
    QML_UNCREATABLE("only its values are used")

public:
    enum CurrencyType : qint32 { Coin = 0, Diamond = 1, Ticket = 2, Cup = 3, Star = 4 };
    Q_ENUM(CurrencyType)

    static QString name(CurrencyType type) {
        // A value outside the enum has no key and gives an empty string.
        return QString::fromLatin1(QMetaEnum::fromType<CurrencyType>().valueToKey(type));
    }
};
using CurrencyType = CurrencyTypes::CurrencyType;
