#pragma once

#include "Core/Records/Message.h"
#include "Core/Records/Room.h"
#include "Domain/Chat/ChatScene.h"
#include "Domain/Stickers/StickerReceiver.h"
#include "Games/Kit/TableWidget.h"
#include "Host/Audio/AudioSource.h"
#include "UI/Panels/PanelBase.h"

#include <QCoro/QCoroTask>

#include <deque>

class GamesChatNotification;

//! The chat at a table: sends what the user writes, and shows everybody's messages in the list, as speech
//! bubbles over the seats and as short notices over the board.
class GamesChatManager : public TableWidget, public IHardwareBackHandler, public StickerReceiver {
    Q_OBJECT
    Q_MOC_INCLUDE("Games/InGame/GamesChatNotification.h")
    QML_ELEMENT
    Q_PROPERTY(ChatScene* chat MEMBER chatscene)
    Q_PROPERTY(GamesChatNotification* notices MEMBER gameschatnotification)
    //! Messages that came while the list was closed.
    Q_PROPERTY(int unread MEMBER m_unread NOTIFY changed)
    Q_PROPERTY(bool open MEMBER m_isOpen WRITE setOpen NOTIFY changed)
    //! People may write in this room. Stickers can always be sent.
    Q_PROPERTY(bool allowed READ isAllowed CONSTANT)

public:
    using TableWidget::TableWidget;

    //! Sends a text of the user's. It is shown when the server has sent it back.
    Q_INVOKABLE void SendMessageRequest(const QString& text);
    //! Sends a sticker of the catalogue and shows it once the server has taken it.
    QCoro::Task<> SendStickerMessage(qint64 stickerId) override;
    QString stickerMode() const override { return QStringLiteral("game"); }
    //! Shows a message that has come.
    void SendMessage(const Message& message);
    //! Does nothing, and nothing calls it.
    virtual void SetMessageData(const Message&) {}
    //! Shows the user's own sticker at once, before the server tells of it.
    void ShowChairSprite(int chair, const QString& sprite);

    bool isOpen() const { return m_isOpen; }

    int backOrder() const override { return 50; }
    bool TryHandleHardwareBack() override;

    static std::shared_ptr<User> FindSenderUser(int senderId);
    //! -1 for one who has no chair.
    static int ResolveChairNumber(int senderId);
    static std::shared_ptr<Room> ResolveActiveRoom();
    //! The one that the message brings comes before the one that is known.
    static QString ResolveSenderAvatar(const Message& message, const User* sender);
    //! Jalali year, month and day, then hour, minute and second, all as in Iran.
    static QList<int> ConvertDateTimeTo_Shamsi(DateTime time);

    ChatScene* chatscene = nullptr;
    GamesChatNotification* gameschatnotification = nullptr;
    std::deque<qint64> messageIds; //!< shown, the newest last

signals:
    //! The user has sent something: the field is emptied and left.
    void sent();

protected:
    void onCreated() override;

private:
    static bool isAllowed();
    void setOpen(bool open);
    void AppendChatMessageToUi(const Message& message, bool isMine);
    //! The sticker over its sender's seat, once its picture is on the device.
    QCoro::Task<> showOverSeat(Message message);
    void PlayChairSticker(int chair, const QString& sprite);

    host::AudioClipPtr m_soundSend, m_soundMessage;
    int m_unread = 0;
    bool m_isOpen = false;
    // The sticker that was shown before the server's word
    int _localChair = std::numeric_limits<int>::min();
    double _localChairAt = -100;
};
