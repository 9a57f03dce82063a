#pragma once

#include "Core/Records/User.h"
#include "Games/Kit/TableWidget.h"

//! A short notice over the board: pops up, and fades away after its time.
class ChatInAllGames : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(std::shared_ptr<User> user MEMBER m_user NOTIFY changed)
    Q_PROPERTY(QString userName READ userName NOTIFY changed)
    Q_PROPERTY(QString body MEMBER m_body NOTIFY changed)
    //! There is a newer notice below it.
    Q_PROPERTY(bool older MEMBER m_isOlder NOTIFY changed)

public:
    using TableWidget::TableWidget;

    void Show(std::shared_ptr<User> sender, const QString& body);
    void setOlder() { set(m_isOlder, true); }
    //! Fades out and removes its object.
    void DestroyVFX();

    double LifeTime = 5000; //!< in milliseconds

protected:
    void onFixedStep() override;

private:
    QString userName() const { return m_user ? m_user->Name : QString(); }

    std::shared_ptr<User> m_user;
    QString m_body;
    bool m_isOlder = false;
    double NotifLifeTime = 0; //!< when it fades, on the unscaled clock
    bool killnotif = false;
};
