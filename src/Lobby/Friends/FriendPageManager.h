#pragma once

#include "FriendController.h"
#include "UI/Pages/KeyedRows.h"
#include "UI/Panels/PanelBase.h"

//! The friends of the social tab: friends or whoever a search finds, and the requests that wait for an
//! answer. It shows the first page of each.
class FriendPageManager : public host::SceneComponent, public IHardwareBackHandler {
    Q_OBJECT
    QML_ELEMENT
    //! For each row: id, name, username, user, and by kind of row: favourite, relation, request.
    Q_PROPERTY(KeyedRows* rows READ rows CONSTANT)
    Q_PROPERTY(KeyedRows* requests READ requests CONSTANT)
    Q_PROPERTY(bool requestsShown MEMBER m_requestsShown NOTIFY changed)
    Q_PROPERTY(int requestCount READ requestCount NOTIFY changed)
    Q_PROPERTY(QString searchText READ searchText WRITE OnSearchInputChanged NOTIFY changed)
    //! Why the list that is shown has no rows; empty while there are some, or while they load.
    Q_PROPERTY(QString emptyText READ emptyText NOTIFY changed)
    //! The user whose row is at work.
    Q_PROPERTY(int actingId MEMBER m_actingId NOTIFY changed)

public:
    using SceneComponent::SceneComponent;

    Q_INVOKABLE void OpenMainPanel();
    Q_INVOKABLE void OpenRequestPanel();
    //! Takes part in what the app knows of friends, also while the page itself was never shown.
    Q_INVOKABLE void findController();
    //! Asks anew how many requests wait. Also works while the page itself is hidden.
    Q_INVOKABLE void countRequests();
    int requestCount() const;
    KeyedRows* rows() { return &m_rows; }
    KeyedRows* requests() { return &m_requests; }
    QString searchText() const { return m_searchText; }
    void OnSearchInputChanged(const QString& text);
    QString emptyText() const { return m_requestsShown ? m_noRequestsText : m_emptyText; }

    // What the rows offer
    Q_INVOKABLE void add(int userId);
    Q_INVOKABLE void cancelRequest(int userId, qint64 requestId);
    Q_INVOKABLE void answer(int userId, qint64 requestId, bool accepts);
    Q_INVOKABLE void toggleFavourite(int userId);

    int backOrder() const override { return 50; }
    bool TryHandleHardwareBack() override;

signals:
    void changed();

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;

private:
    void refresh();
    QCoro::Task<> RefreshAsync();
    host::Routine searchSoon();
    QCoro::Task<> SearchAsync();
    void SetupFriendsUI();
    void SetupSearchResultsUI();
    QCoro::Task<> loadRequests();
    void showRequests();
    QString whyEmpty() const;
    using Reload = std::function<QCoro::Task<>()>;
    //! One action of a row at a time. `succeeded` or `failed` is told to the user, and `reload` brings the
    //! list up to date before the row can be used again; `covers`: the loading overlay is up meanwhile.
    void act(int userId, FriendController::Done work, const QString& succeeded, const QString& failed,
             Reload reload, bool covers = true);
    QCoro::Task<> finish(FriendController::Done work, QString succeeded, QString failed, Reload reload,
                         bool covers);
    QCoro::Task<> searchAgain() { return friendController->SearchAsync(m_searchText); }

    FriendController* friendController = nullptr;
    KeyedRows m_rows{"entry"}, m_requests{"entry"};
    QString m_searchText, m_emptyText, m_noRequestsText;
    host::RoutineHandle m_search;
    bool m_requestsShown = false, _isLoading = false;
    int m_actingId = 0;
};
