#pragma once

#include "Core/Records/Support.h"
#include "Core/Records/User.h"
#include "UI/Panels/PanelBase.h"

#include <QCoro/QCoroTask>

//! Base of the pages about letters to the support. What they await counts only while the page that asked is
//! still shown: the user may have gone on meanwhile.
class TicketPanelBase : public PanelBase {
    Q_OBJECT
    QML_ANONYMOUS

public:
    using PanelBase::PanelBase;
    bool AllowHardwareBack() const override { return true; }
};

//! The user's letters, the oldest first.
class PanelTicketList : public TicketPanelBase {
    Q_OBJECT
    QML_ELEMENT
    //! For each ticket: subject, date, group, category.
    Q_PROPERTY(QVariantList rows MEMBER m_rows NOTIFY rowsChanged)
    Q_PROPERTY(bool isLoaded MEMBER m_isLoaded NOTIFY changed)

public:
    using TicketPanelBase::TicketPanelBase;

    void InitPanel(UiManager* manager) override;
    Q_INVOKABLE void GetListTicket();
    Q_INVOKABLE void ShowCreateNewTicketPanel();
    //! Opens the conversation of a row.
    Q_INVOKABLE void Click(int row);

signals:
    void changed();
    void rowsChanged();

protected:
    void onShown() override;

private:
    QCoro::Task<> load();
    QCoro::Task<> loadGroups();
    void CreateChild();
    void open(PanelType page);

    QList<MessageTicket> m_tickets;
    QVariantList m_rows;
    int m_owner = 0;
    bool m_isLoaded = false;
};

//! A new letter.
class PanelCreateTicket : public TicketPanelBase {
    Q_OBJECT
    QML_ELEMENT
    //! The departments to choose from.
    Q_PROPERTY(QStringList dropDownTicketGroup READ groups NOTIFY changed)
    Q_PROPERTY(int group MEMBER m_group NOTIFY changed)
    Q_PROPERTY(QString inputSubject MEMBER inputSubject NOTIFY changed)
    Q_PROPERTY(QString inputText MEMBER inputText NOTIFY changed)
    Q_PROPERTY(bool isSending MEMBER m_isSending NOTIFY changed)

public:
    using TicketPanelBase::TicketPanelBase;

    Q_INVOKABLE void CreateTicket();
    QStringList groups() const;

signals:
    void changed();

protected:
    void onShown() override;

private:
    QCoro::Task<> GetTicketGroup();
    QCoro::Task<> send(MessageTicket ticket);

    QList<TicketCategoryGroup> m_groups;
    QString inputSubject, inputText;
    int m_group = 0;
    bool m_isSending = false;
};

//! The conversation about a letter.
class PanelTicketReply : public TicketPanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString subject MEMBER m_subject NOTIFY changed)
    Q_PROPERTY(QString date MEMBER m_date NOTIFY changed)
    Q_PROPERTY(QString ticketGroup MEMBER m_ticketGroup NOTIFY changed)
    Q_PROPERTY(std::shared_ptr<User> user READ user NOTIFY changed)
    //! For each reply: text, date, isStaff, isRtl.
    Q_PROPERTY(QVariantList rows MEMBER m_rows NOTIFY rowsChanged)
    Q_PROPERTY(QString txtMessage MEMBER txtMessage NOTIFY changed)
    Q_PROPERTY(bool isSending MEMBER m_isSending NOTIFY changed)

public:
    using TicketPanelBase::TicketPanelBase;

    Q_INVOKABLE void SendReply();
    std::shared_ptr<User> user() const;
    //! Whether a text has Arabic letters.
    static bool IsRtl(const QString& text);

signals:
    void changed();
    void rowsChanged();

protected:
    void onShown() override;

private:
    QCoro::Task<> findGroup(int category);
    QCoro::Task<> GetAllTicketReply();
    QCoro::Task<> send(reply reply);

    qint64 m_ticketId = 0;
    QString m_subject, m_date, m_ticketGroup, txtMessage;
    QVariantList m_rows;
    bool m_isSending = false;
};
