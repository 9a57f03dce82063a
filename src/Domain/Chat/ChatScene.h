#pragma once

#include "Core/Records/DateTime.h"
#include "Host/Scene/SceneComponent.h"

#include <QAbstractListModel>

//! A line of a chat list.
struct Chat {
    int userId = 0;
    QString userName;
    QString avatarUrl;     //!< server path
    QList<int> ShamsiTime; //!< Jalali year, month and day, then hour, minute and second
    bool isMine = false;
    QString message; //!< of a sticker "sticker:<id>"
    qint64 messageID = -1, ConversationId = -1;
    bool isSticker = false;
    qint64 stickerId = 0;
    QString stickerImageUrl; //!< where the server has its picture; empty when only the id is known
    bool isEdited = false;
    QString quote; //!< the beginning of the message that this one answers; empty for none
    qint64 replyToMessageId = 0;

    bool operator==(const Chat&) const = default;

    //! The Jalali date and the time of day as they are, for ShamsiTime.
    static QList<int> shamsi(DateTime time);
};

//! The rows of a chat list, newest first.
class ChatRows : public QAbstractListModel {
    Q_OBJECT

public:
    enum Role {
        UserId = Qt::UserRole,
        UserName,
        AvatarUrl,
        Time,
        FullTime, //!< with year and seconds
        IsMine,
        Text,
        MessageId,
        IsSticker,
        StickerId,
        StickerUrl,
        IsEdited,
        Quote,
        ReplyTo
    };

    int rowCount(const QModelIndex& parent = {}) const override {
        return parent.isValid() ? 0 : int(m_rows.size());
    }
    QVariant data(const QModelIndex& index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

    void prepend(Chat row);
    void removeAt(int row);
    //! Takes the place of what is there; only rows that differ are drawn anew.
    void setRows(QList<Chat> rows);
    const Chat& at(int row) const { return m_rows[row]; }

private:
    QList<Chat> m_rows;
};

//! A chat list that others fill row by row: at the tables, and with the support.
class ChatScene : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* rows READ rows CONSTANT)

public:
    using SceneComponent::SceneComponent;

    void GamesChat_OnClickSend(const QString& content, bool Ismine, int userId, const QString& username = {},
                               const QList<int>& time = {}, qint64 messageID = -1, qint64 conversationId = -1,
                               const QString& avatarUrl = {});
    void GamesChat_OnClickSendSticker(bool isMine, qint64 stickerId, int userId, const QString& username = {},
                                      const QList<int>& time = {}, qint64 messageID = -1,
                                      qint64 conversationId = -1, const QString& stickerImageUrl = {},
                                      const QString& avatarUrl = {});

    void Goftino_OnClickSend(const QString& content, bool Ismine, bool IsClientCreate = false, int userId = 0,
                             const QString& username = {}, const QList<int>& time = {});

    ChatRows* rows() { return &m_rows; }

signals:
    //! The field it was typed in is to be emptied, and the newest message to be shown.
    void ownMessageShown();

private:
    ChatRows m_rows;
};
