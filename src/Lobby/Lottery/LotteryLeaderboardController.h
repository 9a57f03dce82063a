#pragma once

#include "Core/Records/LotteryLeaderboard.h"
#include "Lobby/Lottery/LotteryEventController.h"

//! Who holds the most tickets of the lottery that the panel shows, and where the user stands. It is read anew
//! each time it is shown; what was there before stays until then, and when that fails.
class LotteryLeaderboardController : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(LotteryEventController* lotteryEvent MEMBER lotteryEvent)
    Q_PROPERTY(State state READ state NOTIFY stateChanged)
    //! Entries with `rank`, `ticketAmount`, `name`, `username`, `user` and `isSelf`.
    Q_PROPERTY(QVariantList rows READ rows NOTIFY rowsChanged)
    //! The user's own, without a rank when there is none; undefined while it isn't known.
    Q_PROPERTY(QVariant me READ me NOTIFY rowsChanged)

public:
    enum State { Board, Loading, Empty, Error };
    Q_ENUM(State)

    using SceneComponent::SceneComponent;
    //! The lottery to show while the panel has none.
    Q_INVOKABLE void SetLotteryId(int lotteryId);
    Q_INVOKABLE void Refresh();

    State state() const { return m_state; }
    QVariantList rows() const { return m_rows; }
    QVariant me() const { return m_me; }

signals:
    void stateChanged();
    void rowsChanged();

protected:
    void onCreated() override;
    void onShown() override { Refresh(); }
    void onHidden() override { ++_requestVersion; }

private:
    QCoro::Task<> LoadAsync();
    void Build(const LotteryLeaderboardResponse& response);
    void clear();
    void ShowState(State state);

    LotteryEventController* lotteryEvent = nullptr;
    State m_state = Loading;
    QVariantList m_rows;
    QVariant m_me;
    int _lotteryId = 0;
    int _shownLotteryId = 0; //!< 0 while no board is shown
    int _requestVersion = 0;
};
