#pragma once

#include "Core/Records/Game.h"
#include "Host/Scene/Ref.h"
#include "Lobby/Profile/Developer/OldFriendPanels.h"
#include "UI/Panels/PanelBase.h"

#include <QCoro/QCoroTask>

//! A profile in its older form: the user's own with a row for each game, or that of somebody chosen before.
class PanelViewProfile : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(std::shared_ptr<User> user READ user NOTIFY changed)
    //! Names and facts of the user.
    Q_PROPERTY(UserInfo* card READ card CONSTANT)
    Q_PROPERTY(UserAchiveMent* achievements READ achievements CONSTANT)
    //! Asks somebody else for a friendship.
    Q_PROPERTY(PanelRequestToFriend* request MEMBER m_request NOTIFY changed)
    //! Of one's own profile; closed whenever the page is shown.
    Q_PROPERTY(host::SceneObject* sideMenu WRITE setSideMenu READ sideMenu)
    Q_PROPERTY(bool isOwn MEMBER m_isOwn NOTIFY changed)
    //! A game each: name, icon, won, played, level.
    Q_PROPERTY(QVariantList games MEMBER m_games NOTIFY changed)
    Q_PROPERTY(bool muted MEMBER m_isMuted NOTIFY changed)
    Q_PROPERTY(bool favourite MEMBER m_isFavourite NOTIFY changed)

public:
    using PanelBase::PanelBase;
    bool AllowHardwareBack() const override { return true; }
    const std::shared_ptr<User>& user() const { return m_user; }
    UserInfo* card() { return &m_card; }
    UserAchiveMent* achievements() { return &m_achievements; }
    host::SceneObject* sideMenu() const { return m_sideMenu.get(); }
    void setSideMenu(host::SceneObject* menu);

signals:
    void changed();

protected:
    void onShown() override;

private:
    void showOwn();
    void showOther();
    QCoro::Task<> loadGames();
    QVariantMap ScoreInfo(const Game& game) const;

    std::shared_ptr<User> m_user;
    UserInfo m_card;
    UserAchiveMent m_achievements;
    PanelRequestToFriend* m_request = nullptr;
    host::Ref<host::SceneObject> m_sideMenu;
    QVariantList m_games;
    bool m_isOwn = true, m_isMuted = false, m_isFavourite = false;
};

//! The older editor of one's own profile. It changes the record in memory only.
class PanelEditProfile : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(std::shared_ptr<User> user READ user NOTIFY changed)
    Q_PROPERTY(UserInfo* card READ card CONSTANT)
    Q_PROPERTY(QString username MEMBER username NOTIFY changed)
    Q_PROPERTY(QString name MEMBER name NOTIFY changed)
    Q_PROPERTY(QString description MEMBER description NOTIFY changed)
    Q_PROPERTY(QString phone MEMBER phone NOTIFY changed)
    Q_PROPERTY(QString email MEMBER email NOTIFY changed)
    Q_PROPERTY(QStringList genders MEMBER GenderList NOTIFY changed)
    //! -1 until one is chosen: the stored value stays.
    Q_PROPERTY(int gender MEMBER gender NOTIFY changed)
    Q_PROPERTY(QStringList days MEMBER days CONSTANT)
    Q_PROPERTY(QStringList months MEMBER months CONSTANT)
    // Option 0 is "-"
    Q_PROPERTY(int day MEMBER day NOTIFY changed)
    Q_PROPERTY(int month MEMBER month NOTIFY changed)
    Q_PROPERTY(QString year MEMBER year NOTIFY changed)

public:
    using PanelBase::PanelBase;
    bool AllowHardwareBack() const override { return true; }
    const std::shared_ptr<User>& user() const { return m_user; }
    UserInfo* card() { return &m_card; }
    Q_INVOKABLE void Save();
    Q_INVOKABLE void OpenCamera();
    //! Opens the panel that proves an address.
    Q_INVOKABLE void Verify(int panel);

    QString username, name, description, phone, email, year;
    QStringList GenderList, days, months;
    int gender = -1, day = 0, month = 0;

signals:
    void changed();

protected:
    void onCreated() override;
    void onShown() override;

private:
    void showAddresses();

    std::shared_ptr<User> m_user;
    UserInfo m_card;
};
