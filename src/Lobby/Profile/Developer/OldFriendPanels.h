#pragma once

#include "Core/Records/User.h"
#include "Host/Scene/SceneComponent.h"
#include "UI/Developer/UserInfo.h"

#include <QCoro/QCoroTask>

// The friends' screens of earlier versions. The friend operations that they use are gone from the server:
// lists stay empty, and actions change nothing. FriendController has what took their place.

//! A small card of a user, with what the relation allows.
class PanelMiniProfile : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! Names and facts of the user.
    Q_PROPERTY(UserInfo* card READ card CONSTANT)
    Q_PROPERTY(std::shared_ptr<User> user READ user NOTIFY changed)
    Q_PROPERTY(bool canSend MEMBER m_canSend NOTIFY changed)
    Q_PROPERTY(bool canBlock MEMBER m_canBlock NOTIFY changed)
    Q_PROPERTY(bool canUnblock MEMBER m_canUnblock NOTIFY changed)
    Q_PROPERTY(bool hasScore MEMBER m_hasScore NOTIFY changed)

public:
    using SceneComponent::SceneComponent;
    //! Loads the user behind a row.
    void SetData(const Friend& relation);
    //! Asks for the relation to a user first, so the card keeps what it shows.
    void SetData(const std::shared_ptr<User>& user);
    //! As for a row without a relation.
    Q_INVOKABLE void ShowUser(int userId) {
        SetData(Friend{.FriendId = userId, .FriendStatusId = quint8(0)});
    }
    UserInfo* card() { return &m_card; }
    const std::shared_ptr<User>& user() const { return m_user; }
    Q_INVOKABLE void SendRequest();
    Q_INVOKABLE void Block();
    Q_INVOKABLE void UnBlock();

signals:
    void changed();

protected:
    void onShown() override { applyRelation(); }

private:
    QCoro::Task<> load(int userId);
    void applyRelation();

    std::optional<Friend> m_relation;
    UserInfo m_card;
    std::shared_ptr<User> m_user;
    bool m_canSend = true, m_canBlock = true, m_canUnblock = false, m_hasScore = true;
};

//! The two buttons that ask for a friendship and answer such a request.
class PanelRequestToFriend : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString requestButtonText MEMBER requestButtonText NOTIFY changed)
    Q_PROPERTY(bool requestShown MEMBER m_requestShown NOTIFY changed)
    Q_PROPERTY(bool requestEnabled MEMBER m_requestEnabled NOTIFY changed)
    Q_PROPERTY(bool rejectShown MEMBER m_rejectShown NOTIFY changed)

public:
    using SceneComponent::SceneComponent;
    //! Without one everything stays as it is.
    void SetRelation(const std::optional<Friend>& relation);
    //! For somebody without any relation to the user.
    void SetStranger();
    Q_INVOKABLE void RequestButtonClick();
    Q_INVOKABLE void RejectButtonClick();
    QString requestButtonText = QStringLiteral("Send Request");

signals:
    void changed();

private:
    std::optional<Friend> m_relation;
    bool m_requestShown = true, m_requestEnabled = true, m_rejectShown = false;
};

//! Looks for users by one of their facts, which is chosen among switches.
class PanelAddFriend : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(SearchBy searchBy READ searchBy NOTIFY changed)
    Q_PROPERTY(QString placeholder MEMBER m_placeholder NOTIFY changed)
    Q_PROPERTY(QString text MEMBER m_text NOTIFY changed)
    Q_PROPERTY(bool filterShown MEMBER m_filterShown NOTIFY changed)
    //! One for each way to search.
    Q_PROPERTY(QList<bool> switches MEMBER m_switches NOTIFY changed)

public:
    enum SearchBy { id = 0, name = 1, username = 2, phoneNumber = 3, email = 4 };
    Q_ENUM(SearchBy)

    using SceneComponent::SceneComponent;
    SearchBy searchBy() const { return m_by; }
    Q_INVOKABLE void ShowFilter();
    //! Takes the first filter that is switched on; without one the present filter stays.
    Q_INVOKABLE void ApplyFilter();
    Q_INVOKABLE void CancelFilter();
    Q_INVOKABLE void DefaultText();
    Q_INVOKABLE void Search();

signals:
    void changed();

private:
    SearchBy m_by = username;
    QString m_placeholder = QStringLiteral("Search ...");
    QString m_text;
    QList<bool> m_switches = QList<bool>(email + 1, false);
    bool m_filterShown = false;
};

//! A row of the older lists: a friend, who may be muted, marked as a favourite or blocked.
class FriendInfo : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString name READ name NOTIFY changed)
    Q_PROPERTY(bool muted READ muted NOTIFY changed)
    Q_PROPERTY(bool favourite READ favourite NOTIFY changed)

public:
    using QObject::QObject;
    Q_INVOKABLE void SetData(const Friend& row);
    Q_INVOKABLE void Mute();
    Q_INVOKABLE void Favorite();
    Q_INVOKABLE void Block();
    Q_INVOKABLE void UnBlock();
    QString name() const { return m_row.Name; }
    bool muted() const { return m_row.Mute == true; }
    bool favourite() const { return m_row.Favorite == true; }

signals:
    void changed();

private:
    Friend m_row;
};

//! One of the older lists; it asks for its rows each time that it is shown.
class OldFriendList : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the base of the older lists")
    Q_PROPERTY(QVariantList rows READ rows NOTIFY changed)

public:
    using SceneComponent::SceneComponent;
    QVariantList rows() const;

signals:
    void changed();

protected:
    virtual List<Friend> ask() = 0;
    void onShown() override;

private:
    List<Friend> m_rows;
};

#define OLD_FRIEND_LIST(Name)                                                                                \
public:                                                                                                      \
    using OldFriendList::OldFriendList;                                                                      \
                                                                                                             \
protected:                                                                                                   \
    List<Friend> ask() override;

class PanelListFriends : public OldFriendList {
    Q_OBJECT
    QML_ELEMENT
    OLD_FRIEND_LIST(PanelListFriends)
};
class PanelListRequestFriend : public OldFriendList {
    Q_OBJECT
    QML_ELEMENT
    OLD_FRIEND_LIST(PanelListRequestFriend)
public:
    //! Somebody waits for an answer.
    Q_INVOKABLE bool hasNewRequests() const;
};
class PanelBlockedListUser : public OldFriendList {
    Q_OBJECT
    QML_ELEMENT
    OLD_FRIEND_LIST(PanelBlockedListUser)
};
class PanelFavoriteUser : public OldFriendList {
    Q_OBJECT
    QML_ELEMENT
    OLD_FRIEND_LIST(PanelFavoriteUser)
};
class PanelMuteUser : public OldFriendList {
    Q_OBJECT
    QML_ELEMENT
    OLD_FRIEND_LIST(PanelMuteUser)
};
#undef OLD_FRIEND_LIST
