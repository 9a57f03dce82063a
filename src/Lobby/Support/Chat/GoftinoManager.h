#pragma once

#include "Domain/Chat/ChatScene.h"
#include "Host/Audio/AudioClip.h"
#include "Lobby/Support/Chat/GoftinoNetwork.h"
#include "UI/Panels/PanelBase.h"

//! The user's conversation with the support. Messages come when it is shown and every 15 seconds while it is.
//! Texts that the app itself wrote into the conversation are not shown.
class GoftinoManager : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ChatScene* chatscene MEMBER chatscene NOTIFY changed)
    //! What is being written.
    Q_PROPERTY(QString user_messege MEMBER user_messege NOTIFY changed)
    Q_PROPERTY(bool isSending MEMBER m_isSending NOTIFY changed)
    //! The first row, from the newest on, that the support has read.
    Q_PROPERTY(int seenFrom READ seenFrom NOTIFY changed)
    //! Covers the first fetch.
    Q_PROPERTY(bool IsUseForChatSystem MEMBER IsUseForChatSystem CONSTANT)

public:
    using PanelBase::PanelBase;

    Q_INVOKABLE void SendMessageToGoftino(const QString& userMessage = {});
    bool AllowHardwareBack() const override { return true; }
    void BackButtonClick() override;

    //! By the Persian calendar, without leading zeros; "0-0-0T00:00:00" for a message without a date.
    static QString Setfrom_dateForSendToGoftino(const QString& messageTime);

    // Requests with the panel's own `goftinodata` and `chatId`. The page itself goes through GoftinoNetwork.
    QCoro::Task<> GetUserData();
    QCoro::Task<> GetChats(int numbers, double waitSeconds);
    QCoro::Task<> UpdateChat(double waitSeconds);
    QCoro::Task<> SendMessageCoroutine(QString message);

    static constexpr int poolSize = 100;
    static constexpr double WaittingTime = 15;

signals:
    void changed();

protected:
    void onCreated() override;
    void onShown() override;

private:
    using GMessage = Goftino::GMessage;

    QCoro::Task<> GetClientData();
    QCoro::Task<> GetAllMessages(int number = 50, bool covers = false);
    QCoro::Task<> SendUserMessage(QString userMessage);
    //! Asks for new messages from now on, while the page is shown.
    void startPolling();
    host::Routine poll();
    QCoro::Task<> update();
    void CreateMessages(const QList<GMessage>& messages);
    void CreateMessage(const GMessage& message);
    //! Among those that are shown; -1 when it is not.
    qsizetype placeOf(const GMessage& message) const;
    void addSent(const QString& text, const GoftinoNetwork::Sent& sent);
    //! For asking what is new.
    QString sinceLastFetched() const;
    void greet(const QString& id);
    int seenFrom() const;

    ChatScene* chatscene = nullptr;
    host::AudioClipPtr Sound_Send, Sound_CreateMessage;
    QString user_messege;
    bool IsUseForChatSystem = true, FirstOperatorMessage = false, m_isSending = false;
    QList<GMessage> Messagedata; //!< all that became rows, the oldest first
    QString m_lastFetched;       //!< when the newest message that the service gave was written
    host::RoutineHandle m_polling;
    GoftinoUrlData goftinodata;
    QString userId, chatId;
    bool SendUserDataToGoftino = false;
};
