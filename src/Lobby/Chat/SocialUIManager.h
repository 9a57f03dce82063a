#pragma once

#include "Core/Records/DateTime.h"
#include "Core/Records/Model/Social.h"
#include "Core/Records/User.h"
#include "Domain/Chat/DirectMessage.h"
#include "Host/Scene/SceneComponent.h"
#include "UI/Pages/KeyedRows.h"

#include <QCoro/QCoroTask>

//! The list of the user's conversations, under three tabs and a search.
class SocialUIManager : public host::SceneComponent, public ConversationHooks {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(KeyedRows* rows READ rows CONSTANT)
    Q_PROPERTY(int currentTab READ currentTab WRITE SwitchTab NOTIFY changed)
    //! Unread messages under each tab.
    Q_PROPERTY(QList<int> badges MEMBER m_badges NOTIFY badgesChanged)
    Q_PROPERTY(QString search MEMBER m_search WRITE OnSearchTextChanged NOTIFY changed)
    //! What to say in place of rows; empty until the server has answered, or has failed to.
    Q_PROPERTY(QString emptyText MEMBER m_emptyText NOTIFY changed)

public:
    using ConversationDto = Velk::Model::Social::ConversationDto;
    enum ConversationTabType { All = 0, PrivateChat = 1, GameRoom = 2 };
    Q_ENUM(ConversationTabType)

    using SceneComponent::SceneComponent;

    //! Keeps the list true from now on, also while its page was never shown: others tell what is unread.
    Q_INVOKABLE void listen();
    QCoro::Task<> FetchAndDisplayConversationsAsync();
    void refresh() override;
    void OnSearchTextChanged(const QString& text);
    void SwitchTab(int tab);

    //! Somebody has written; `messageTime` is in UTC. With its id, a message that the list came with is not
    //! counted again.
    void OnNewMessageReceived(qint64 conversationId, const QString& messagePreview, DateTime messageTime,
                              qint64 messageId = 0);
    void RemoveConversation(qint64 id);
    void MarkPeerLeft(qint64 id);

    // What the rows offer
    //! False when the list doesn't know it.
    Q_INVOKABLE bool OnClickItem(qint64 id);
    //! Asks before it deletes.
    Q_INVOKABLE void OnClickDeleteConversation(qint64 id);

    KeyedRows* rows() { return &m_rows; }
    int currentTab() const { return _currentTab; }

signals:
    void changed();
    void badgesChanged();

protected:
    void onShown() override { refresh(); }

private:
    ConversationDto* find(qint64 id);
    void forget();
    void RefreshScrollView();
    void UpdateUnreadBadges();
    QCoro::Task<> fetchOnce();
    QCoro::Task<> askToDelete(ConversationDto conversation);
    QCoro::Task<> DeleteConversation(qint64 id);

    QList<ConversationDto> _allConversations; //!< in the server's order
    KeyedRows m_rows{"row"};
    QList<int> m_badges{0, 0, 0};
    QString m_search, m_emptyText;
    int _currentTab = PrivateChat;
    int _listVersion = 0; //!< grows with every change made here, which voids the lists that are on their way
    bool m_isFetching = false, m_isFetchWanted = false;
    QSet<qint64> m_deletePending;
};
