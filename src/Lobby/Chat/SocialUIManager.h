#pragma once

#include "Core/Records/DateTime.h"
#include "Core/Records/Model/Social.h"
#include "Core/Records/User.h"
#include "Host/Scene/SceneComponent.h"

#include <QCoro/QCoroTask>

#include <QAbstractListModel>

//! What the rows of the conversation list show, one map each.
class ConversationRows : public QAbstractListModel {
    Q_OBJECT

public:
    int rowCount(const QModelIndex& parent = {}) const override {
        return parent.isValid() ? 0 : int(m_rows.size());
    }
    QVariant data(const QModelIndex& index, int role) const override;
    QHash<int, QByteArray> roleNames() const override { return {{Qt::UserRole, "row"}}; }

    void reset(QVariantList rows);
    //! The row with the same "id", if there is one.
    void update(const QVariantMap& row);
    //! Drops it without moving the others anew.
    void remove(qint64 id);

private:
    QVariantList m_rows;
};

//! The list of the user's conversations, under three tabs and a search.
class SocialUIManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* rows READ rows CONSTANT)
    Q_PROPERTY(int currentTab READ currentTab WRITE SwitchTab NOTIFY changed)
    //! Unread messages under each tab.
    Q_PROPERTY(QList<int> badges MEMBER m_badges NOTIFY badgesChanged)
    Q_PROPERTY(QString search MEMBER m_search WRITE OnSearchTextChanged NOTIFY changed)
    //! A list has come from the server.
    Q_PROPERTY(bool loaded MEMBER m_isLoaded NOTIFY changed)

public:
    using ConversationDto = Velk::Model::Social::ConversationDto;
    enum ConversationTabType { All = 0, PrivateChat = 1, GameRoom = 2 };
    Q_ENUM(ConversationTabType)

    using SceneComponent::SceneComponent;

    QCoro::Task<> FetchAndDisplayConversationsAsync();
    void OnSearchTextChanged(const QString& text);
    void SwitchTab(int tab);

    //! Somebody has written; `messageTime` is in UTC. With its id, a message that the list came with is not
    //! counted again.
    void OnNewMessageReceived(qint64 conversationId, const QString& messagePreview, DateTime messageTime,
                              qint64 messageId = 0);
    void RemoveConversation(qint64 id);
    void MarkPeerLeft(qint64 id);

    // What the rows offer
    Q_INVOKABLE void OnClickItem(qint64 id);
    //! Asks before it deletes.
    Q_INVOKABLE void OnClickDeleteConversation(qint64 id);

    ConversationRows* rows() { return &m_rows; }
    int currentTab() const { return _currentTab; }

signals:
    void changed();
    void badgesChanged();

protected:
    void onShown() override;

private:
    ConversationDto* find(qint64 id);
    void RefreshScrollView();
    void UpdateUnreadBadges();
    QCoro::Task<> fetchOnce();
    QCoro::Task<> askToDelete(ConversationDto conversation);
    QCoro::Task<> DeleteConversation(qint64 id);

    QList<ConversationDto> _allConversations; //!< in the server's order
    ConversationRows m_rows;
    QList<int> m_badges{0, 0, 0};
    QString m_search;
    int _currentTab = PrivateChat;
    int _listVersion = 0; //!< grows with every change made here, which voids the lists that are on their way
    bool m_isLoaded = false, m_isFetching = false, m_isFetchWanted = false;
    QSet<qint64> m_deletePending;
};
