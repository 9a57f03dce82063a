#include "Domain/Chat/ChatScene.h"

#include "Core/Records/PersianDate.h"

QList<int> Chat::shamsi(DateTime time) {
    const auto day = persian::day(time.date());
    const QTime clock = time.time();
    return {day.year, day.month, day.day, clock.hour(), clock.minute(), clock.second()};
}

QVariant ChatRows::data(const QModelIndex& index, int role) const {
    if (!checkIndex(index, CheckIndexOption::IndexIsValid)) return {};
    const Chat& row = m_rows[index.row()];
    switch (role) {
    case UserId:
        return row.userId;
    case UserName:
        return row.userName;
    case AvatarUrl:
        return row.avatarUrl;
    case Time: {
        const auto part = [&](int i) {
            return QStringLiteral("%1").arg(row.ShamsiTime.value(i), 2, 10, QChar(u'0'));
        };
        return QStringLiteral("%1/%2  %3:%4").arg(part(1), part(2), part(3), part(4));
    }
    case FullTime:
        return QStringLiteral("%1/%2/%3  %4:%5:%6")
            .arg(row.ShamsiTime.value(0), 4, 10, QChar(u'0'))
            .arg(row.ShamsiTime.value(1), 2, 10, QChar(u'0'))
            .arg(row.ShamsiTime.value(2), 2, 10, QChar(u'0'))
            .arg(row.ShamsiTime.value(3), 2, 10, QChar(u'0'))
            .arg(row.ShamsiTime.value(4), 2, 10, QChar(u'0'))
            .arg(row.ShamsiTime.value(5), 2, 10, QChar(u'0'));
    case IsMine:
        return row.isMine;
    case Text:
        return row.isSticker ? QString() : row.message;
    case MessageId:
        return row.messageID;
    case IsSticker:
        return row.isSticker;
    case StickerId:
        return row.stickerId;
    case StickerUrl:
        return row.stickerImageUrl;
    case IsEdited:
        return row.isEdited;
    case Quote:
        return row.quote;
    case ReplyTo:
        return row.replyToMessageId;
    default:
        return {};
    }
}

QHash<int, QByteArray> ChatRows::roleNames() const {
    return {{UserId, "userId"},       {UserName, "userName"},     {AvatarUrl, "avatarUrl"},
            {Time, "time"},           {FullTime, "fullTime"},     {IsMine, "isMine"},
            {Text, "message"},        {MessageId, "messageId"},   {IsSticker, "isSticker"},
            {StickerId, "stickerId"}, {StickerUrl, "stickerUrl"}, {IsEdited, "isEdited"},
            {Quote, "quote"},         {ReplyTo, "replyTo"}};
}

void ChatRows::prepend(Chat row) {
    beginInsertRows({}, 0, 0);
    m_rows.prepend(std::move(row));
    endInsertRows();
}

void ChatRows::removeAt(int row) {
    beginRemoveRows({}, row, row);
    m_rows.removeAt(row);
    endRemoveRows();
}

void ChatRows::setRows(QList<Chat> rows) {
    if (rows.size() != m_rows.size()) {
        beginResetModel();
        m_rows = std::move(rows);
        endResetModel();
        return;
    }
    for (int row = 0; row < rows.size(); ++row) {
        if (m_rows[row] == rows[row]) continue;
        m_rows[row] = std::move(rows[row]);
        emit dataChanged(index(row), index(row));
    }
}

void ChatScene::GamesChat_OnClickSend(const QString& content, bool Ismine, int userId,
                                      const QString& username, const QList<int>& time, qint64 messageID,
                                      qint64 conversationId, const QString& avatarUrl) {
    m_rows.prepend({.userId = userId,
                    .userName = username,
                    .avatarUrl = avatarUrl,
                    .ShamsiTime = time,
                    .isMine = Ismine,
                    .message = content,
                    .messageID = messageID,
                    .ConversationId = conversationId});
    if (Ismine) emit ownMessageShown();
}

void ChatScene::GamesChat_OnClickSendSticker(bool isMine, qint64 stickerId, int userId,
                                             const QString& username, const QList<int>& time,
                                             qint64 messageID, qint64 conversationId,
                                             const QString& stickerImageUrl, const QString& avatarUrl) {
    m_rows.prepend({.userId = userId,
                    .userName = username,
                    .avatarUrl = avatarUrl,
                    .ShamsiTime = time,
                    .isMine = isMine,
                    .message = QStringLiteral("sticker:%1").arg(stickerId),
                    .messageID = messageID,
                    .ConversationId = conversationId,
                    .isSticker = true,
                    .stickerId = stickerId,
                    .stickerImageUrl = stickerImageUrl});
    if (isMine) emit ownMessageShown();
}

void ChatScene::Goftino_OnClickSend(const QString& content, bool Ismine, bool, int userId,
                                    const QString& username, const QList<int>& time) {
    m_rows.prepend(
        {.userId = userId, .userName = username, .ShamsiTime = time, .isMine = Ismine, .message = content});
    emit ownMessageShown(); // whoever wrote it
}
