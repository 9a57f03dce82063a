#pragma once

#include "Core/Records/Room.h"

#include <QPointer>
#include <QQuickItem>

//! A seat of the quick match: searching for somebody, or with the player who sits there.
class QuickMatchPresentItem : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the panel makes them")
    Q_PROPERTY(bool isTaken READ isTaken NOTIFY changed)
    Q_PROPERTY(std::shared_ptr<User> user READ user NOTIFY changed)
    Q_PROPERTY(QString name READ name NOTIFY changed)
    //! The player's picture, from which the stake flies; the view sets it.
    Q_PROPERTY(QQuickItem* avatar READ avatar WRITE setAvatar NOTIFY avatarChanged)

public:
    using QObject::QObject;

    //! Shows the present, or that the seat is free.
    void UpdatePresentUi(const std::shared_ptr<Present>& present);
    void SetEmpty() { UpdatePresentUi(nullptr); }
    //! Whose name and picture are still to be found; 0 for nobody.
    int missingUserId() const { return m_present && !m_present->user ? m_present->UserId : 0; }

    bool isTaken() const { return m_present != nullptr; }
    std::shared_ptr<User> user() const { return m_present ? m_present->user : nullptr; }
    QString name() const;
    QQuickItem* avatar() const { return m_avatar; }
    void setAvatar(QQuickItem* avatar);

signals:
    void changed();
    void avatarChanged();

private:
    std::shared_ptr<Present> m_present;
    int m_shownUserId = 0;
    QPointer<QQuickItem> m_avatar;
};
