/*
 * Runs a spin from the tap to the prize. SpinButtonClick() starts spin(), which sends the request,
 * takes the ticket off the wallet and picks the slot whose row id the server answered. turn() then
 * locks the input, animates the wheel to an angle inside that slot and calls collect(), which
 * credits the prize and lets it fly. InitilizePanel() copies the running period, its rows and the
 * ticket balance into the panel, and runs again on wallet changes.
 */
#include "Lobby/Rewards/LuckySpinnerPanel.h"

#include "Core/App/VelkManager.h"
#include "Domain/Rewards/DailyRewardsAttentionIndicator.h"
#include "Host/Random/SystemRandom.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Lobby/Rewards/InputLock.h"
#include "Lobby/Rewards/RewardPeriod.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/VelkApi.h"
#include "UI/Pages/InSight.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Profile/OwnStanding.h"
#include "UI/Sound/SoundManager.h"

#include <cmath>

using namespace host;

static constexpr int Slots = 8;
static constexpr double SlotAngle = 360.0 / Slots;
//! The wheel stops at least this far from a slot's borders.
static constexpr double Clearance = 5;
static constexpr int MostSpinIcons = 20;

LuckySpinnerPanel::LuckySpinnerPanel(QObject* parent) : SceneComponent(parent) {
    for (int i = 0; i < Slots; ++i) {
        auto* slot = new LuckySpinnerElemet(this);
        // Slot i is centred on i * 45 degrees. Slot 0 takes -17.5 to 17.5 and slot 1 takes 27.5 to
        // 62.5, which leaves 10 degrees free around the border.
        slot->minAngel = i * SlotAngle - SlotAngle / 2 + Clearance;
        slot->maxAngel = i * SlotAngle + SlotAngle / 2 - Clearance;
        luckySpinnerElement.append(slot);
    }
}

void LuckySpinnerPanel::onCreated() {
    spinnerIndicatorAudioClip = AudioClip::load(":/assets/sounds/rewards/WheelTick.wav");
    m_prizeClip = AudioClip::load(":/assets/sounds/rewards/Prize.wav");
    standing::listenToWallet(this, [this] { InitilizePanel(); });
}

void LuckySpinnerPanel::onShown() {
    InitilizePanel();
    PlaySpinnerIntroEffect();
    startRoutine(pageTutorial(object(), "dailyReward", 0));
}

void LuckySpinnerPanel::onHidden() {
    if (m_turn.isRunning()) rewards::readWallet(); // nobody will collect the prize
    m_turn.kill();
    m_intro.complete(); // else the wheel would stand askew from then on
}

void LuckySpinnerPanel::InitilizePanel() {
    const UserData& data = *VelkManager::Instance()->userData;
    currentLuckySpinner =
        rewards::runningPeriod(data.luckySpinner, &LuckySpinner::StartDateTime, &LuckySpinner::EndDateTime);
    if (currentLuckySpinner)
        currentLuckySpinnerDetail = rewards::detailsOf(
            data.luckySpinnerDetail, &LuckySpinnerDetail::LuckySpinnerId, currentLuckySpinner->Id);
    // Without a running period the amount is 0, which turns canSpin() off and makes spin() refuse.
    luckySpinnerAmount = currentLuckySpinner ? rewards::balance(rewards::SpinnerTicket) : 0;
    for (int i = 0; i < Slots; ++i) {
        LuckySpinnerElemet& slot = *luckySpinnerElement[i];
        // Rows go to slots by their position, which detailsOf() has set by priority.
        const auto row = currentLuckySpinnerDetail.value(i);
        slot.luckySpinnerDetailId = row.Id.value_or(0);
        slot.itemText = row.Value ? QString::number(*row.Value) : QString();
        if (row.MainUnitId) slot.mainUnit = *row.MainUnitId;
        emit slot.changed();
    }
    emit changed();
}

void LuckySpinnerPanel::onFrame() {
    // Others read the wallet too
    if (currentLuckySpinner && luckySpinnerAmount != rewards::balance(rewards::SpinnerTicket))
        InitilizePanel();
    QString text;
    // An interval below 1 shows no time, which also keeps secondsToNext() from taking a remainder
    // by 0.
    if (currentLuckySpinner && currentLuckySpinner->TimeToAdd.value_or(0) >= 1) {
        m_timeBySecond =
            rewards::secondsToNext(*currentLuckySpinner->StartDateTime, *currentLuckySpinner->TimeToAdd);
        text = rewards::clockText(m_timeBySecond);
    }
    if (text == m_timerText) return;
    m_timerText = text;
    emit timerChanged();
}

void LuckySpinnerPanel::setBusy(bool busy) {
    m_isBusy = busy;
    emit changed();
}

// Every refusal shows the same toast; the reason goes only to the log.
void LuckySpinnerPanel::refuse(const QString& reason) {
    PopupManager::Instance()->ShowToast("لطفا تا زمان تمام شدن تایمر منتظر بمون", 2);
    VelkLog::Error(reason);
}

void LuckySpinnerPanel::SpinButtonClick() {
    if (!m_isBusy) detach(spin(), "spin");
}

QCoro::Task<> LuckySpinnerPanel::spin() {
    // All 8 slots need a row, or the wheel would turn with slots that have no prize.
    if (luckySpinnerAmount < 1 || currentLuckySpinnerDetail.size() < Slots) {
        refuse("luckySpinnerButton LuckSpinner Amount is 0");
        co_return;
    }
    // The next tap counts when this spin is over, however it ends
    const auto busy =
        std::make_shared<QScopeGuard<std::function<void()>>>([self = Ref<LuckySpinnerPanel>(this)] {
            if (self) self->setBusy(false);
        });
    setBusy(true);

    const auto claim = std::make_shared<rewards::RewardClaim>(this);
    UserLuckySpinner wanted;
    wanted.UserId = ownUserId();
    wanted.LuckySpinnerId = currentLuckySpinner->Id;
    auto asking = VelkManager::Instance()->velkApi->AddUserLuckySpinner(wanted);
    const auto answer = co_await whileAlive(this, std::move(asking));
    if (claim->isLate()) co_return;
    if (!answer) {
        refuse("SpinButtonClick");
        rewards::readWallet(); // only the answer may be lost
        co_return;
    }
    claim->credit(rewards::SpinnerTicket, -1);
    // Taking over the new balance here keeps onFrame() from seeing a difference and filling the
    // slots again.
    luckySpinnerAmount = rewards::balance(rewards::SpinnerTicket);
    emit changed();
    DailyRewardsAttentionIndicator::NotifyRewardsChanged();

    Spin next;
    next.claim = claim;
    int index = -1;
    for (int i = 0; i < Slots && answer->LuckySpinnerDetailsId; ++i)
        if (luckySpinnerElement[i]->luckySpinnerDetailId == *answer->LuckySpinnerDetailsId) index = i;
    if (index < 0) {
        refuse("luckySpinnerButton ElementIndex is wrong");
        // The ticket is already off the wallet but the prize is unknown, so the wallet is read
        // again.
        rewards::readWallet();
        co_return;
    }
    next.slot = luckySpinnerElement[index];
    next.detailId = *answer->LuckySpinnerDetailsId;
    RandomSource& chance = random ? *random : systemRandom();
    next.duration = animationTimeMin + (animationTimeMax - animationTimeMin) * chance.unit();
    const int rounds = chance.range(roundCountAnimatioanMin, roundCountAnimatioanMax);
    // With slot 2 and a draw of 0.5 it stops at 72.5 + 35 * 0.5 = 90 degrees; 5 rounds make the
    // whole turn 1890.
    const double stop = next.slot->minAngel + (next.slot->maxAngel - next.slot->minAngel) * chance.unit();
    next.angle = stop + 360 * rounds;
    VelkLog::Log(QStringLiteral("%1   %2   %3   %4   %5")
                     .arg(index)
                     .arg(next.duration)
                     .arg(rounds)
                     .arg(stop)
                     .arg(next.angle));
    // The lambda owns a share of the guard, which calls setBusy(false) when its last copy goes.
    startRoutine([this, next, busy] { return turn(next); });
}

//! Ends with the page; the lock and the claim go with it.
Routine LuckySpinnerPanel::turn(Spin spin) {
    const InputLock lock;
    IndexOfNextLuckySpinnerTriggerSound = 1;
    if (fullColorBackWheelRect) {
        // The swing writes the same rotation as the turn, so it must stop first. The slot angles
        // count from rotation 0.
        m_intro.kill();
        fullColorBackWheelRect->setRotation(0);
    }
    // Long at speed, and then it takes its time to stop
    const Ease curve([](double part) { return 1 - std::pow(1 - part, 3.2); });
    // The curve has about 89 percent of the way done at half time (1 - 0.5^3.2).
    m_turn = tween::value(this, 0, spin.angle, spin.duration,
                          [this](double angle) {
                              if (fullColorBackWheelRect) fullColorBackWheelRect->setRotation(-angle);
                              checkTick(angle);
                          })
                 .ease(curve)
                 .start();
    co_await m_turn;
    collect(spin);
}

//! A tick for each slot that comes to the pointer.
void LuckySpinnerPanel::checkTick(double angle) {
    // The index names the slot to tick next and starts at 1. At angle 0 the distance is -45, taken
    // as 315, which is silent. Past angle 20 it is over 335, so a tick sounds and the index moves
    // to 2, whose tick comes past 65. After 7 the index wraps to 0, in step with the full turn.
    const double from = angle - IndexOfNextLuckySpinnerTriggerSound * SlotAngle;
    const double slotAngle = from - 360 * std::floor(from / 360);
    // A distance below 180 means the slot has already gone by, so a long frame gets its tick late
    // instead of losing it.
    if (slotAngle <= 335 && slotAngle >= 180) return;
    SoundManager::playClip(spinnerIndicatorAudioClip);
    IndexOfNextLuckySpinnerTriggerSound = (IndexOfNextLuckySpinnerTriggerSound + 1) % Slots;
}

void LuckySpinnerPanel::collect(const Spin& spin) {
    const auto& catalogue = VelkManager::Instance()->userData->luckySpinnerDetail;
    // Searched in the whole catalogue by id, because the slots may have been filled anew during
    // the turn.
    const auto prize = std::find_if(catalogue.begin(), catalogue.end(),
                                    [&](const auto& row) { return row.Id == spin.detailId; });
    if (prize != catalogue.end()) {
        const int unit = prize->MainUnitId.value_or(0);
        const qint64 value = prize->Value.value_or(0);
        spin.claim->credit(unit, prize->Value);
        VelkLog::Log(QStringLiteral("Lucky spinner prize: unit=%1 value=%2").arg(unit).arg(value));
        SoundManager::playClip(m_prizeClip);
        spin.claim->fly(spin.slot->itemImage, unit, value, MostSpinIcons);
    }
    InitilizePanel();
}

void LuckySpinnerPanel::PlaySpinnerIntroEffect() {
    if (!fullColorBackWheelRect) return;
    // The swing returns to the rotation it found, so the last stop of the wheel is kept: by
    // default 25 degrees back in 0.35 s, then home in 0.21 s.
    const double rest = fullColorBackWheelRect->rotation();
    Sequence swing = tween::sequence(this);
    swing
        .append(tween::rotate(fullColorBackWheelRect, rest - introRotateAngle, introDuration)
                    .ease(Ease::OutCubic))
        .append(tween::rotate(fullColorBackWheelRect, rest, 0.6 * introDuration).ease(Ease::OutCubic));
    m_intro = swing.unscaled().start();
}
