#pragma once

#include "Core/Records/Model/Inbox.h"
#include "Host/Motion/Tween.h"
#include "Lobby/Inbox/InboxDetailPanel.h"

#include <QCoro/QCoroTask>

class InboxApi;

//! The inbox: the messages that the server keeps for the user, newest first, and the page of the one that is
//! read. Whether a message is read is the server's to say, so the list is fetched anew with each return to
//! it.
class InboxViewController : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(host::SceneObject* inboxListPanel MEMBER m_listPanel NOTIFY wired)
    Q_PROPERTY(InboxDetailPanel* inboxDetailPanel MEMBER m_detailPanel NOTIFY wired)
    //! For each message: id, title, description, date, isRead, category.
    Q_PROPERTY(QVariantList rows MEMBER m_rows NOTIFY rowsChanged)
    //! What stands in the place of rows; empty while there are some, or while they load.
    Q_PROPERTY(QString emptyStateText MEMBER m_emptyStateText NOTIFY emptyStateChanged)
    Q_PROPERTY(double fadeDuration MEMBER fadeDuration CONSTANT)
    Q_PROPERTY(double itemStaggerDelay MEMBER itemStaggerDelay CONSTANT)

public:
    //! Messages of these two kinds come as banners at the start of the app, and are not listed.
    static constexpr int BannerCategory = 10, ShopBannerCategory = 11;

    using SceneComponent::SceneComponent;

    Q_INVOKABLE void OpenInbox();
    Q_INVOKABLE void CloseInbox();
    Q_INVOKABLE void OnInboxItemClicked(qint64 id);

    double fadeDuration = 0.25, itemStaggerDelay = 0.04;

signals:
    void wired();
    void rowsChanged();
    void emptyStateChanged();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;

private:
    using InboxItemDto = Velk::Model::Inbox::InboxItemDto;

    void ShowInboxList();
    void OnBackFromDetail();
    QCoro::Task<> LoadInboxList();
    QCoro::Task<> open(qint64 id);
    void RenderInboxList(const QList<InboxItemDto>& items);
    void ShowEmptyState(const QString& text);

    std::shared_ptr<InboxApi> _inboxApi;
    host::SceneObject* m_listPanel = nullptr;
    InboxDetailPanel* m_detailPanel = nullptr;
    QVariantList m_rows;
    QString m_emptyStateText;
    host::TweenHandle m_panelFade, m_listFade;
    bool m_isClosing = false;
    int m_owner = 0; //!< whose messages the rows are
};
