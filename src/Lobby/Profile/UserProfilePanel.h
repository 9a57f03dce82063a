#pragma once

#include "Core/Records/User.h"
#include "UI/Panels/PanelBase.h"

//! A user's profile over the full screen: in the app always the signed-in user's.
class UserProfilePanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(std::shared_ptr<User> user READ user NOTIFY bound)
    Q_PROPERTY(QString name READ name NOTIFY bound)
    Q_PROPERTY(QString username READ username NOTIFY bound)
    Q_PROPERTY(QString description READ description NOTIFY bound)
    Q_PROPERTY(bool isOwn MEMBER m_isOwn NOTIFY bound)
    Q_PROPERTY(QString level MEMBER m_level NOTIFY bound)
    //! The way to the next level, from 0 to 1; negative when it isn't known.
    Q_PROPERTY(double progress MEMBER m_progress NOTIFY bound)
    //! Age of the account: "12d".
    Q_PROPERTY(QString age MEMBER m_age NOTIFY bound)
    //! How much they have played: matches of all games.
    Q_PROPERTY(int played MEMBER m_played NOTIFY bound)
    //! Empty when nobody knows.
    Q_PROPERTY(QString tickets MEMBER m_tickets NOTIFY bound)
    //! A row a game, best first: name, icon, level, progress to the next one, wins.
    Q_PROPERTY(QVariantList games MEMBER m_games NOTIFY bound)
    Q_PROPERTY(bool menuOpen MEMBER m_menuOpen NOTIFY menuChanged)

public:
    using PanelBase::PanelBase;

    void SetData(const std::shared_ptr<User>& tempUser);
    const std::shared_ptr<User>& user() const { return m_user; }
    QString name() const { return m_user ? m_user->Name : QString(); }
    QString username() const { return m_user ? m_user->Username : QString(); }
    QString description() const { return m_user ? m_user->Description : QString(); }

    void BackButtonClick() override;
    bool AllowHardwareBack() const override { return true; }
    bool TryHandleHardwareBack() override;
    Q_INVOKABLE void MenuButtonClick() { setMenuOpen(true); }
    Q_INVOKABLE void MenuBackgroundCloseButtonClick() { setMenuOpen(false); }
    Q_INVOKABLE void MenuItemEditProfileButtonClick();
    //! To the games, where a newcomer has results to win.
    Q_INVOKABLE void ShowGames();
    Q_INVOKABLE void AgePlayTimeClick();
    Q_INVOKABLE void PlayTimeClick();
    Q_INVOKABLE void SendMessageButtonClick();

signals:
    void bound();
    void menuChanged();

protected:
    void onShown() override;

private:
    void setMenuOpen(bool open);
    void PreparingCreateUserProfileGameItem();

    std::shared_ptr<User> m_user;
    bool m_isOwn = true, m_menuOpen = false;
    QString m_level, m_age, m_tickets;
    int m_played = 0;
    double m_progress = -1;
    QVariantList m_games;
};

//! What the app does with the data of a profile; closes itself.
class UserProfilePrivacyPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT

public:
    using PanelBase::PanelBase;
    Q_INVOKABLE void CloseButtonClick() { object()->setActive(false); }
    void BackButtonClick() override { CloseButtonClick(); }
};
