#pragma once

#include "Core/Records/User.h"

#include <QColor>
#include <QObject>
#include <QPointer>
#include <QtQml/qqmlregistration.h>

class UiManager;

//! One fact about a user as a short text; the base of the cards below.
class UserCard : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the base of the cards")
    Q_PROPERTY(QString text READ text NOTIFY changed)

public:
    using QObject::QObject;
    const QString& text() const { return m_text; }

signals:
    void changed();

protected:
    void show(const QString& text) {
        m_text = text;
        emit changed();
    }
    //! "0" for no number.
    void showNumber(std::optional<qint64> value) { show(QString::number(value.value_or(0))); }

private:
    QString m_text;
};

//! Blocked, online or offline; a user of whom neither is known counts as offline.
class UserStatus : public UserCard {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color READ color NOTIFY changed)

public:
    using UserCard::UserCard;
    QColor color() const { return m_color; }
    void SetStatus(const User& user);

private:
    QColor m_color = Qt::black;
};

class UserCoin : public UserCard {
    Q_OBJECT
    QML_ELEMENT

public:
    using UserCard::UserCard;
    void SetCoin(std::optional<qint64> value) { showNumber(value); }
};

class UserGem : public UserCard {
    Q_OBJECT
    QML_ELEMENT

public:
    using UserCard::UserCard;
    void SetGem(std::optional<qint64> value) { showNumber(value); }
};

class UserStar : public UserCard {
    Q_OBJECT
    QML_ELEMENT

public:
    using UserCard::UserCard;
    void SetLevel(std::optional<qint64> value) { showNumber(value); }
};

class UserLevel : public UserCard {
    Q_OBJECT
    QML_ELEMENT

public:
    using UserCard::UserCard;
    void GetLevel(const User* user);
};

//! Days since the registration. At first those of the signed-in user.
class UserAge : public UserCard {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit UserAge(QObject* parent = nullptr);
    void SetAge(std::optional<DateTime> registered);
};

//! The badge that leads to the achievements of a user who has any.
class UserAchiveMent : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool active READ isActive NOTIFY changed)

public:
    using QObject::QObject;
    bool isActive() const { return m_active; }
    void SetStatusAchivement(const User& user, UiManager* uiManager);
    Q_INVOKABLE void click();

signals:
    void changed();

private:
    bool m_active = false;
    QPointer<QObject> m_uiManager;
};
