#pragma once

#include "Core/Records/User.h"

#include <QObject>
#include <QVariant>
#include <QtQml/qqmlregistration.h>

//! What views want to know of users, who reach them as shared records that QML cannot look into.
class People : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    using QObject::QObject;

    //! Empty for nobody.
    Q_INVOKABLE static QString nameOf(const QVariant& user) {
        const auto known = user.value<std::shared_ptr<User>>();
        return known ? known->Name : QString();
    }
};
