#pragma once

#include "Games/Kit/TableWidget.h"

#include <QCoro/QCoroTask>
#include <QPointF>

//! The small menu beside a line of the chat: reports that message to the server.
class GamesChatReport : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool open READ isOpen NOTIFY changed)
    //! Beside the reported line, in the menu's own layer.
    Q_PROPERTY(QPointF position MEMBER m_position NOTIFY changed)

public:
    using TableWidget::TableWidget;

    Q_INVOKABLE void ShowPanel(qint64 messageId, qint64 conversationId, QPointF position);
    Q_INVOKABLE void Hide();
    Q_INVOKABLE void ReportSelectedMessage();

private:
    bool isOpen() const { return m_messageId.has_value(); }
    static QCoro::Task<> report(qint64 conversationId, qint64 messageId);

    std::optional<qint64> m_messageId;
    qint64 m_conversationId = -1;
    QPointF m_position;
};
