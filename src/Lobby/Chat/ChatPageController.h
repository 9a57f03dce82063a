#pragma once

#include "Core/Records/Model/Social.h"
#include "Core/Records/User.h"
#include "Domain/Chat/ChatScene.h"
#include "Domain/Stickers/StickerReceiver.h"
#include "Lobby/Chat/ChatOutbox.h"
#include "Network/Api/WebApi/ApiResult.h"
#include "UI/Panels/PanelBase.h"

#include <QCoro/QCoroTask>

#include <functional>

//! The page of one conversation: its newest 150 messages, and what the user does with them.
//!
//! Messages are sent, edited and deleted over the web API, and shown as the server has stored them. What
//! others do comes through the three operations for pushes. Answers that come after the conversation was left
//! change nothing.
class ChatPageController : public host::SceneComponent, public IHardwareBackHandler, public StickerReceiver {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* rows READ rows CONSTANT)
    //! A conversation is shown.
    Q_PROPERTY(bool open READ HasOpenConversation NOTIFY changed)
    Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
    Q_PROPERTY(std::shared_ptr<User> peer MEMBER m_peer NOTIFY changed)
    //! The other one has left: nothing can be sent.
    Q_PROPERTY(bool peerLeft READ isPeerLeft NOTIFY changed)
    //! What is in the input field.
    Q_PROPERTY(QString input MEMBER m_input WRITE setInput NOTIFY inputChanged)
    //! The message that the next one answers; empty for none.
    Q_PROPERTY(QString replyPreview READ replyPreview NOTIFY changed)
    Q_PROPERTY(bool editing READ isEditing NOTIFY changed)
    //! The row whose actions are offered; -1 none.
    Q_PROPERTY(int selected MEMBER selectedMessageIndex NOTIFY selectedChanged)
    Q_PROPERTY(bool canEdit MEMBER m_canEdit NOTIFY selectedChanged)
    Q_PROPERTY(bool canDelete MEMBER m_canDelete NOTIFY selectedChanged)
    Q_PROPERTY(bool canReport MEMBER m_canReport NOTIFY selectedChanged)
    Q_PROPERTY(bool atBottom MEMBER isUserAtBottom WRITE OnScrollValueChanged NOTIFY scrollStateChanged)
    //! New messages below what is shown.
    Q_PROPERTY(int unread MEMBER unreadMessagesCount NOTIFY scrollStateChanged)

public:
    using MessageDto = Velk::Model::Social::MessageDto;
    using SceneComponent::SceneComponent;

    //! The page that has a conversation open; null while none has.
    static ChatPageController* ActiveInstance();

    void OpenConversation(qint64 convId, const QString& title, const QString& avatarId, std::optional<int> id,
                          bool peerHasLeft = false);
    Q_INVOKABLE void CloseConversation();
    QCoro::Task<> LoadMessages();
    //! Sends what is in the input field, or ends the edit with it. While something is on its way already,
    //! what has been added to it up to now follows the answer.
    Q_INVOKABLE void OnClickSend();
    QString stickerMode() const override { return QStringLiteral("normal"); }
    QCoro::Task<> SendStickerMessage(qint64 stickerId) override;

    // What others did
    void AddReceivedMessage(const MessageDto& message);
    void UpdateEditedMessage(const MessageDto& message);
    void RemoveDeletedMessage(qint64 messageId, qint64 conversationId);
    void UpdatePeerLeft(bool value) {
        if (value != peerLeft) SetPeerLeft(value);
    }

    // The actions of a message; they act on the selected one
    //! Offers them, or hides them when they are already offered.
    Q_INVOKABLE void ShowActionPanelForMessage(int index);
    Q_INVOKABLE void HideActionPanel();
    Q_INVOKABLE void BeginReplySelectedMessage();
    Q_INVOKABLE void CancelReply();
    Q_INVOKABLE void BeginEditSelectedMessage();
    Q_INVOKABLE void DeleteSelectedMessage();
    Q_INVOKABLE void CopySelectedMessage();
    Q_INVOKABLE void ReportSelectedMessage();

    //! False when the message is not among those loaded.
    Q_INVOKABLE bool ScrollToMessage(qint64 messageId, double duration = 0.3);
    Q_INVOKABLE void OnClickScrollToBottom();
    void OnScrollValueChanged(bool isAtBottom);

    int backOrder() const override { return 40; }
    bool TryHandleHardwareBack() override;

    qint64 CurrentConversationId() const;
    bool HasOpenConversation() const { return m_isOpen; }
    bool isPeerLeft() const { return peerLeft; }
    bool isEditing() const { return editingMessageId.has_value(); }
    QString replyPreview() const;
    ChatRows* rows() { return &m_rows; }
    const QList<MessageDto>& messages() const { return messagesList; }
    void setInput(const QString& text);

signals:
    void changed();
    void inputChanged();
    void selectedChanged();
    void scrollStateChanged();
    //! The list is to show that row; `duration` in seconds.
    void scrollWanted(int row, double duration);
    void focusWanted();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;
    void onFrame() override;

private:
    //! A change of the messages. Those that come during a load are made again in what it brings.
    using Change = std::function<bool(QList<MessageDto>&)>;
    bool apply(const Change& change);
    void reloadLater();
    void redraw();
    Chat rowOf(const MessageDto& message) const;
    const MessageDto* find(qint64 messageId) const;
    //! The selected message; null when there is none, or when it is deleted.
    const MessageDto* selectedMessage() const;

    qint64 EnsureConversationIdResolved();
    QCoro::Task<> sendOutgoing();
    // Both are about the first that is outgoing. False when it hasn't arrived.
    QCoro::Task<bool> SendConversationBodyAsync();
    QCoro::Task<bool> CommitEditAsync();
    QCoro::Task<> deleteMessage(qint64 messageId);
    QCoro::Task<> reportMessage(qint64 messageId);
    void ApplySentMessage(const MessageDto& message, std::optional<qint64> sentReply);
    //! The first that is outgoing has arrived.
    void takeOff();
    //! Among messages that have just been read.
    void lookForUnanswered();
    static void tellOffline();
    static void tellRefusal(const ApiOutcome& answer);
    bool HandleConversationError(const ApiOutcome& result, qint64 id);
    void SetPeerLeft(bool value);
    void startOver();
    void showNewest(double duration);
    void markRead();
    QCoro::Task<> sendReadMark();
    //! Counts and last messages of the list are true again.
    static void refreshList();

    qint64 conversationId = 0;
    inline static qint64 LastOpenedConversationId = 0;
    QList<MessageDto> messagesList; //!< newest first
    ChatRows m_rows;
    int myId = 0;
    bool m_isOpen = false, peerLeft = false;
    QString m_title, m_input;
    std::shared_ptr<User> m_peer;

    int selectedMessageIndex = -1;
    bool m_canEdit = false, m_canDelete = false, m_canReport = false;
    std::optional<qint64> replyToMessageId, editingMessageId;
    std::optional<MessageDto> replyToMessageCache;
    bool isUserAtBottom = true;
    int unreadMessagesCount = 0;

    int m_loads = 0; // counts them, so that an overtaken one is known
    bool m_isLoading = false;
    QList<Change> m_whileLoading;
    int m_failedLoads = 0; // one after the other
    int m_visit = 0;       // counts the conversations that were opened
    ChatOutbox m_outbox;
    bool m_isSending = false;
    int m_readMarks = 0; // on their way
};
