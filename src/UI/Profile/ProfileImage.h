#pragma once

#include "Core/Records/User.h"
#include "UI/Profile/ChatCellProfile.h"
#include "UI/Theme/Picture.h"

#include <QCoro/QCoroTask>

//! A user's portrait: shows the picture that the device keeps or the server has, and leads to the profile.
//!
//! Whoever is bound last is shown. Until their picture is there, and when there is none, that is the default
//! face, never that of the person before. Avatar.qml adds level, online dot and turn.
class ProfileImage : public Portrait, public IChatCellProfile {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(std::shared_ptr<User> user READ user WRITE SetImageByUser NOTIFY userChanged)
    //! The user's name; empty for nobody.
    Q_PROPERTY(QString userName READ userName NOTIFY userChanged)
    Q_PROPERTY(bool isBot READ isBot NOTIFY userChanged)
    //! What a tap does.
    Q_PROPERTY(ButtonAction buttonAction MEMBER buttonAction NOTIFY buttonActionChanged)

public:
    enum ButtonAction { None = 0, ShowMiniProfile = 1, ShowMiniProfileWithGame = 2, ShowFullPageProfile = 3 };
    Q_ENUM(ButtonAction)

    using Portrait::Portrait;

    const std::shared_ptr<User>& user() const { return m_user; }
    QString userName() const { return m_user ? m_user->Name : QString(); }
    //! Whether the user is one of the server's bots.
    bool isBot() const { return m_isBot; }

    //! Returns at once; the picture follows.
    void SetImageByUser(std::shared_ptr<User> tempUser);
    //! A null picture shows the default face.
    void SetImageBySprite(const QImage& sprite);
    Q_INVOKABLE void BindUser(int userId, const QString& avatarUrl) override;
    //! The signed-in user or somebody in the room that is being played; null for others.
    static std::shared_ptr<User> FindUserForChat(int userId);

    Q_INVOKABLE void profileImageButtonClick();
    Q_INVOKABLE void ShowProfile();

    ButtonAction buttonAction = None;

signals:
    void userChanged();
    void buttonActionChanged();

private:
    QCoro::Task<> load(QString path);

    std::shared_ptr<User> m_user;
    bool m_isBot = false;
    int m_shownId = 0; // whose face it is
    int m_binding = 0; // counts the bindings, so that late pictures are known
};
