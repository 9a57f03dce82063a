#pragma once

#include "Core/Records/SupportChat.h"
#include "Core/Records/Text.h"
#include "Host/Scene/SceneComponent.h"
#include "Host/Tasks/Completion.h"
#include "Lobby/Support/Chat/GoftinoUrlData.h"
#include "UI/Pages/Neighbours.h"

//! How a request to the support-chat service ended.
template <class T>
struct GoftinoReply {
    QString report;         //!< for the log: nothing that somebody wrote
    std::optional<T> reply; //!< none when it failed
    bool isNotFound = false;

    bool isSuccess() const { return reply.has_value(); }
};

//! The app's line to the outside support-chat service. It keeps which conversation there belongs to this
//! device. Who writes or reads gets a new one when there is none yet, or the service no longer knows it.
class GoftinoNetwork : public host::SceneComponent, public SupportChatHooks {
    Q_OBJECT
    QML_ELEMENT

public:
    using Created = GoftinoReply<Goftino::Server_create_chat_Response>;
    using Sent = GoftinoReply<Goftino::GetMessageResponse>;
    using Messages = GoftinoReply<Goftino::GetChatsDataResponse>;

    //! Of a text that the service takes.
    static constexpr int MaxLength = records::LongestLetter;

    using SceneComponent::SceneComponent;
    static GoftinoNetwork* Instance();

    void GoftinoInitialize() override;
    bool hasConversation() const { return !userId.isEmpty() && !chatId.isEmpty(); }

    //! Opens the conversation and keeps it on the device. Whoever asks while that runs gets the same one, and
    //! it goes on when nobody waits any more.
    QCoro::Task<Created> GetUserData();
    QCoro::Task<Sent> SendAsync(QString message);
    void SendMessage(const QString& text) override;
    //! The newest.
    QCoro::Task<Messages> GetAllMessages(int numbers);
    //! Those since a time by the Persian calendar.
    QCoro::Task<Messages> UpdateMessages(QString requestByDate);

    static void logReport(const QString& report);

    // The bare requests, for who has settings and a conversation of his own
    static QCoro::Task<Created> askToCreate(GoftinoUrlData service);
    static QCoro::Task<Sent> askToSend(const GoftinoUrlData& service, const QString& chat,
                                       const QString& message);
    static QCoro::Task<Messages> askForLatest(const GoftinoUrlData& service, const QString& chat,
                                              int numbers);
    static QCoro::Task<Messages> askSince(const GoftinoUrlData& service, const QString& chat,
                                          const QString& date);
    //! Makes a conversation that was opened the device's.
    void keep(const Created& created);

protected:
    void onCreated() override;

private:
    QCoro::Task<> create(host::Completion<Created> done);
    //! Asks with the id of the conversation.
    template <class T>
    QCoro::Task<GoftinoReply<T>>
    inConversation(std::function<QCoro::Task<GoftinoReply<T>>(const QString& chat)> ask);

    QString userId, chatId;
    std::optional<host::Completion<Created>> m_creating;
};
