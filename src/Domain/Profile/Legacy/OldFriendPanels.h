#pragma once

#include "Core/Records/User.h"
#include "Host/Scene/SceneComponent.h"

#include <QCoro/QCoroTask>

// The friends' screens of earlier versions. The friend operations that they use are gone from the server:
// lists stay empty, and actions change nothing. FriendController has what took their place.

//! A small card of a user, with what the relation allows.
class PanelMiniProfile : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(std::shared_ptr<User> user READ user NOTIFY changed)
    Q_PROPERTY(bool canSend MEMBER m_canSend NOTIFY changed)
    Q_PROPERTY(bool canBlock MEMBER m_canBlock NOTIFY changed)
    Q_PROPERTY(bool canUnblock MEMBER m_canUnblock NOTIFY changed)
    Q_PROPERTY(bool hasScore MEMBER m_hasScore NOTIFY changed)

public:
    using SceneComponent::SceneComponent;
    //! Loads the user behind a row.
    void SetData(const Friend& relation);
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
    void SetRelation(const std::optional<Friend>& relation);
    Q_INVOKABLE void RequestButtonClick();
    Q_INVOKABLE void RejectButtonClick();
    QString requestButtonText = QStringLiteral("Send Request");

signals:
    void changed();

private:
    std::optional<Friend> m_relation;
    bool m_requestShown = true, m_requestEnabled = true, m_rejectShown = false;
};

//! Looks for users by one of their facts.
class PanelAddFriend : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(SearchBy searchBy READ searchBy NOTIFY changed)
    Q_PROPERTY(QString placeholder MEMBER m_placeholder NOTIFY changed)
    Q_PROPERTY(QString text MEMBER m_text NOTIFY changed)
    Q_PROPERTY(bool filterShown MEMBER m_filterShown NOTIFY changed)

public:
    enum SearchBy { id = 0, name = 1, username = 2, phoneNumber = 3, email = 4 };
    Q_ENUM(SearchBy)

    using SceneComponent::SceneComponent;
    SearchBy searchBy() const { return m_by; }
    Q_INVOKABLE void ChooseFilter(SearchBy by);
    Q_INVOKABLE void DefaultText();
    Q_INVOKABLE void Search();

signals:
    void changed();

private:
    SearchBy m_by = username;
    QString m_placeholder = QStringLiteral("Search ...");
    QString m_text;
    bool m_filterShown = false;
};

//! One of the older lists; it asks for its rows each time that it is shown.
class OldFriendList : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the base of the older lists")
    Q_PROPERTY(int count READ count NOTIFY changed)

public:
    using SceneComponent::SceneComponent;
    int count() const { return int(m_rows.size()); }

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
