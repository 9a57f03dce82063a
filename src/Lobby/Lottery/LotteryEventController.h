#pragma once

#include "Core/Records/UserData.h"
#include "Host/Frame/Routine.h"
#include "Lobby/Lottery/LotteryTime.h"
#include "UI/Pages/Neighbours.h"

#include <QVariantList>

//! The panel of one lottery event: its prizes, how far they are, the time that is left, and the way into a
//! game that counts. Of the catalogue's records it changes the ticket counts and the prizes' locks only.
class LotteryEventController : public host::SceneComponent, public LotteryHooks, public IHardwareBackHandler {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool hasLottery READ hasLottery NOTIFY lotteryChanged)
    Q_PROPERTY(QString description READ description NOTIFY lotteryChanged)
    //! The server's path; empty for an event of several games.
    Q_PROPERTY(QString gameIcon READ gameIcon NOTIFY lotteryChanged)
    //! What a match of its only game costs: a plain number, or nothing.
    Q_PROPERTY(QString gameCost READ gameCost NOTIFY lotteryChanged)
    Q_PROPERTY(bool isNotStarted READ isNotStarted NOTIFY lotteryChanged)
    Q_PROPERTY(bool isEnded READ isEnded NOTIFY lotteryChanged)
    //! From the main prize down: `name`, `background`, `banner`, `animation`, `ticketRequired`,
    //! `isMainPrize`, `isLocked`, and `isLastUnlocked` for the one that was unlocked last.
    Q_PROPERTY(QVariantList prizes READ prizes NOTIFY lotteryChanged)
    Q_PROPERTY(bool isMultiGame READ isMultiGame NOTIFY lotteryChanged)
    //! The games that a lottery of several leads to: `id` and `key`.
    Q_PROPERTY(QVariantList gameKeys READ gameKeys NOTIFY lotteryChanged)
    Q_PROPERTY(int userTickets READ userTickets NOTIFY ticketsChanged)
    Q_PROPERTY(QString progressText READ progressText NOTIFY ticketsChanged)
    //! 0 to 1; each prize has an equal share of the way.
    Q_PROPERTY(double progress READ progress NOTIFY ticketsChanged)
    Q_PROPERTY(QString timerText READ timerText NOTIFY timerTextChanged)
    Q_PROPERTY(bool isHelpOpen READ isHelpOpen NOTIFY overlaysChanged)
    Q_PROPERTY(bool isHistoryOpen READ isHistoryOpen NOTIFY overlaysChanged)

public:
    using SceneComponent::SceneComponent;

    void InitializeByGameId(std::optional<int> value) override;
    //! Shows the best lottery of the catalogue.
    Q_INVOKABLE void InitializeFirstActive();
    //! 0 while there is none.
    int CurrentLotteryId() const { return m_id.value_or(0); }
    Q_INVOKABLE void ResumeTimer();

    Q_INVOKABLE void ClosePanel();
    Q_INVOKABLE void OpenHelpPanel() { setOverlays(true, m_isHistoryOpen); }
    Q_INVOKABLE void CloseHelpPanel() { setOverlays(false, m_isHistoryOpen); }
    Q_INVOKABLE void OpenHistoryPanel() { setOverlays(m_isHelpOpen, true); }
    Q_INVOKABLE void CloseHistoryPanel() { setOverlays(m_isHelpOpen, false); }
    //! Looks for opponents in the event's only game.
    Q_INVOKABLE void OpenGamePanel();
    //! Shows the information about one of several games.
    Q_INVOKABLE void OpenGameInfoPage(int onlineGameId, const QString& keyName);

    int backOrder() const override { return 20; }
    bool TryHandleHardwareBack() override;

    static double CalculateProgressFillAmount(const QList<LotteryPrizeItemModel>& sorted, int current);

    bool hasLottery() const { return currentLottery() != nullptr; }
    QString description() const;
    QString gameIcon() const;
    QString gameCost() const;
    bool isNotStarted() const { return hasLottery() && m_state == LotteryEventState::NotStarted; }
    bool isEnded() const { return hasLottery() && m_state == LotteryEventState::Ended; }
    QVariantList prizes() const;
    bool isMultiGame() const;
    QVariantList gameKeys() const;
    int userTickets() const;
    QString progressText() const;
    double progress() const;
    QString timerText() const { return m_timerText; }
    bool isHelpOpen() const { return m_isHelpOpen; }
    bool isHistoryOpen() const { return m_isHistoryOpen; }

signals:
    //! A lottery was opened, and comes in.
    void opened();
    void lotteryChanged();
    //! Of the same lottery, the server has unlocked `prizes` or locked them.
    void locksChanged();
    void ticketsChanged();
    void timerTextChanged();
    void overlaysChanged();

protected:
    void onFrame() override;

private:
    LotteryModel* currentLottery() const;
    void show(const LotteryModel* lottery);
    void RefreshUI(const DateTime& now);
    //! Gives false once there is nothing more to count.
    bool UpdateTimerDisplay(const DateTime& now);
    host::Routine runTimer();
    void setTimerText(const QString& text);
    void setOverlays(bool help, bool history);
    bool TryShowEndedLotteryToast();
    static void ResetLotteryPhonePromptCountForLastDayLottery(UserData& data, const DateTime& now);
    QCoro::Task<> FetchAndRefreshTicketsAsync(int lotteryId);

    std::optional<int> m_id;
    LotteryEventState m_state = LotteryEventState::Active;
    QString m_timerText;
    host::RoutineHandle m_timer;
    bool m_isHelpOpen = false, m_isHistoryOpen = false;
};
