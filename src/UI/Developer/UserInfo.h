#pragma once

#include "UI/Developer/UserCards.h"
#include "UI/Profile/ProfileImage.h"

//! A user or a friend's row as a card: names, facts, portrait and what can be done about the friendship.
//! UserInfoCard.qml shows it.
class UserInfo : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString userName READ userName NOTIFY changed)
    Q_PROPERTY(QString name READ name NOTIFY changed)
    Q_PROPERTY(QString description READ description NOTIFY changed)
    Q_PROPERTY(UserStatus* status READ status CONSTANT)
    Q_PROPERTY(UserStar* star READ star CONSTANT)
    Q_PROPERTY(UserGem* gem READ gem CONSTANT)
    Q_PROPERTY(UserCoin* coin READ coin CONSTANT)
    Q_PROPERTY(UserAge* age READ age CONSTANT)
    Q_PROPERTY(ProfileImage* profileImage MEMBER m_profileImage)
    Q_PROPERTY(Parts shownParts READ shownParts NOTIFY changed)

public:
    enum Part { SendRequest = 1, Cancel = 2, Verify = 4, Unblock = 8, Block = 16, UserData = 32 };
    Q_DECLARE_FLAGS(Parts, Part)
    Q_FLAG(Parts)

    explicit UserInfo(QObject* parent = nullptr);

    void SetUserData(const std::shared_ptr<User>& user);
    //! Shows the row at once; portrait and status follow when the server has told of the user.
    void SetUserData(const Friend& row);
    void FriendState(const User& user);
    void FriendState(const std::optional<Friend>& row);
    void CheckStatus(const std::optional<Friend>& row);

    QString userName() const { return m_userName; }
    QString name() const { return m_name; }
    QString description() const { return m_description; }
    UserStatus* status() { return &m_status; }
    UserStar* star() { return &m_star; }
    UserGem* gem() { return &m_gem; }
    UserCoin* coin() { return &m_coin; }
    UserAge* age() { return &m_age; }
    Parts shownParts() const { return m_shown; }

    //! Asks the server for a user; the app's own client unless a test sets another.
    std::function<QCoro::Task<std::shared_ptr<User>>(int userId)> getUserById;
    std::shared_ptr<User> tempUser;
    std::optional<Friend> tempFriend;

signals:
    void changed();

private:
    QCoro::Task<> fetch(Friend row);

    QString m_userName, m_name, m_description;
    UserStatus m_status;
    UserStar m_star;
    UserGem m_gem;
    UserCoin m_coin;
    UserAge m_age;
    QPointer<ProfileImage> m_profileImage;
    Parts m_shown;
    int m_binding = 0;
};
