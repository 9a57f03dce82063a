#pragma once

#include "Core/Records/GameResult.h"
#include "Core/Records/User.h"
#include "Host/Audio/AudioClip.h"
#include "Host/Frame/Routine.h"
#include "Host/Motion/Tween.h"
#include "UI/Panels/PanelBase.h"

#include <QPointer>
#include <QQuickItem>
#include <QVariantMap>

//! What the user has won or lost in the game that has just ended, shown when the lobby is back. Games leave
//! the results in UserData; the popup takes them from there. When it closes, what was won flies to the
//! wallet.
class GameResultPopup : public host::SceneComponent, public IHardwareBackHandler {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isOpen READ isOpen NOTIFY stateChanged)
    Q_PROPERTY(bool isClosing READ isClosing NOTIFY stateChanged)
    Q_PROPERTY(Outcome outcome READ outcome NOTIFY stateChanged)
    Q_PROPERTY(bool isLottery READ isLotteryResult NOTIFY stateChanged)
    //! How far it has come in, and then gone out: 0 to 1 each.
    Q_PROPERTY(double fadeIn READ fadeIn NOTIFY fadeChanged)
    Q_PROPERTY(double fadeOut READ fadeOut NOTIFY fadeChanged)
    //! `coin`, `gem`, `ticket`, `rank` and `score`: plain numbers, "_" for nothing. A lottery's result has
    //! only the last three.
    Q_PROPERTY(QVariantMap prizes READ prizes NOTIFY stateChanged)
    Q_PROPERTY(std::shared_ptr<User> user READ user NOTIFY stateChanged)

public:
    enum Outcome { Ended, Won, Lost, Drawn };
    Q_ENUM(Outcome)

    using SceneComponent::SceneComponent;

    void OnGameResultReceived(const QList<GameResult>& results);
    //! Speeds it up while it is coming in, and closes it after that.
    Q_INVOKABLE void OnCloseButtonClick();
    void EditProfilePhoneNumberButtonClick();
    //! Where a prize stands, for its flight; the view tells it under the names of `prizes`.
    Q_INVOKABLE void setPrizeItem(const QString& prize, QQuickItem* item) { m_prizeItems[prize] = item; }

    int backOrder() const override { return 10; }
    bool TryHandleHardwareBack() override;

    bool isOpen() const { return m_phase != Phase::Hidden; }
    bool isClosing() const { return m_phase == Phase::FadeOut; }
    Outcome outcome() const;
    bool isLotteryResult() const { return isLottery; }
    double fadeIn() const { return m_fadeIn; }
    double fadeOut() const { return m_fadeOut; }
    const QVariantMap& prizes() const { return m_prizes; }
    std::shared_ptr<User> user() const;

signals:
    void stateChanged();
    void fadeChanged();

protected:
    void onFrame() override;
    void onHidden() override;

private:
    enum class Phase { Hidden, FadeIn, FastForward, Idle, FadeOut };

    void show(const GameResult& result);
    void fillPrizes();
    void askForPhoneNumber();
    void startCloseSequence();
    void flyPrizes();
    void finish();
    void setPhase(Phase phase);
    void fade(double& value, double seconds, std::function<void()> done);
    void play(const char* won, const char* lost);
    void startResultTutorial();

    Phase m_phase = Phase::Hidden;
    GameResult m_result; //!< the user's own
    bool isLottery = false;
    QVariantMap m_prizes;
    QHash<QString, QPointer<QQuickItem>> m_prizeItems;
    double m_fadeIn = 0, m_fadeOut = 0;
    host::TweenHandle m_fade;
    host::RoutineHandle m_resultTutorial, m_dailyPrizeTutorial;
};
