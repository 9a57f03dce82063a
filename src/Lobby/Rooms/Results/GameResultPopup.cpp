#include "Lobby/Rooms/Results/GameResultPopup.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Core/Records/Utility.h"
#include "Lobby/Menu/MenuTurn.h"
#include "Lobby/Rooms/Shared/LobbyRooms.h"
#include "Storage/FileManagerController.h"
#include "UI/Currency/CurrencyAnimationManager.h"
#include "UI/Pages/InSight.h"
#include "UI/Pages/Neighbours.h"
#include "UI/Popups/PopupManager.h"
#include "UI/Sound/SoundManager.h"

#include <algorithm>
#include <limits>

using namespace Qt::StringLiterals;

static constexpr double FadeInSeconds = 1.5, FadeOutWaitSeconds = 1;
static constexpr double SpeedFast = 3;
static constexpr int TicketUnit = 3;
static constexpr int PhonePrompts = 2;

namespace {

struct Unit {
    int id;
    QString name;
    std::optional<CurrencyType> flies;
};

//! The kinds of prizes that have a place in the popup.
const std::array<Unit, 5>& units() {
    static const std::array<Unit, 5> all{{{1, u"coin"_s, CurrencyType::Coin},
                                          {2, u"gem"_s, CurrencyType::Diamond},
                                          {TicketUnit, u"ticket"_s, CurrencyType::Ticket},
                                          {4, u"rank"_s, {}},
                                          {9, u"score"_s, {}}}};
    return all;
}

const Unit* unitOf(const PrizeGameResult& prize) {
    if (!prize.MainUnitId || prize.Amount == 0) return nullptr;
    const auto found = std::find_if(units().begin(), units().end(),
                                    [&](const Unit& unit) { return unit.id == *prize.MainUnitId; });
    return found == units().end() ? nullptr : &*found;
}

qint64 balance(int unit) {
    for (const UserMainUnit& row : VelkManager::Instance()->userData->userMainUnit)
        if (row.IdMainUnit == unit) return row.Amount.value_or(0);
    return 0;
}

} // namespace

GameResultPopup::Outcome GameResultPopup::outcome() const {
    switch (m_result.GameState) {
    case GameResult::State::Win:
        return Won;
    case GameResult::State::Lose:
        return Lost;
    case GameResult::State::Draw:
        return Drawn;
    default:
        return Ended;
    }
}

std::shared_ptr<User> GameResultPopup::user() const {
    const VelkManager* root = VelkManager::Instance();
    return root && root->userData ? root->userData->user : nullptr;
}

void GameResultPopup::onFrame() {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->userData || root->userData->gameResult.isEmpty()) return;
    OnGameResultReceived(std::exchange(root->userData->gameResult, {}));
}

void GameResultPopup::onHidden() {
    if (isClosing()) finish();
}

void GameResultPopup::OnGameResultReceived(const QList<GameResult>& results) {
    if (results.isEmpty()) return;
    m_dailyPrizeTutorial.stop();
    m_resultTutorial.stop();
    const int ownId = ownUserId();
    const auto own = std::find_if(results.begin(), results.end(),
                                  [ownId](const GameResult& result) { return result.UserId == ownId; });
    if (ownId != 0 && own != results.end()) show(*own);
    startResultTutorial();
}

void GameResultPopup::show(const GameResult& result) {
    AnalyticsManager::LogEvent(u"GameReward:Start"_s);
    m_result = result;
    const auto& prizes = m_result.prizeGameResults;
    isLottery = result.IsLottery || std::any_of(prizes.begin(), prizes.end(), [](const auto& prize) {
                    return prize.MainUnitId == TicketUnit && prize.Amount != 0;
                });
    if (isLottery) askForPhoneNumber();
    fillPrizes();
    m_fade.kill();
    m_fadeIn = m_fadeOut = 0;
    setPhase(Phase::FadeIn);
    fade(m_fadeIn, FadeInSeconds, [this] { setPhase(Phase::Idle); });
    play("games/Won", "games/Lost");
}

void GameResultPopup::fillPrizes() {
    m_prizes.clear();
    const bool hasMoney = !isLottery || outcome() == Drawn || outcome() == Ended;
    for (const Unit& unit : units())
        if (hasMoney || unit.id >= TicketUnit) m_prizes[unit.name] = u"_"_s;
    for (const PrizeGameResult& prize : std::as_const(m_result.prizeGameResults)) {
        const Unit* unit = unitOf(prize);
        if (unit && m_prizes.contains(unit->name))
            m_prizes[unit->name] = prize.Amount ? QString::number(*prize.Amount) : u""_s;
    }
}

void GameResultPopup::askForPhoneNumber() {
    const VelkManager* root = VelkManager::Instance();
    LocalData& local = root->userData->localData;
    if (!Utility::IsValidPhone(user()->PhoneNumber).isEmpty() ||
        local.lotteryPhonePromptDisplayCount >= PhonePrompts)
        return;
    ++local.lotteryPhonePromptDisplayCount;
    root->fileManagerController->fileManager->SaveLocalDataOnFile(local);
    PopupManager::Instance()->ShowDialog(
        DialogRequest::Create(u"برای ورود به لاتاری شمارتو وارد کن"_s)
            .AddButton(u"بعدا"_s, DialogButtonStyle::Red)
            .AddButton(u"باشه"_s, DialogButtonStyle::Purple,
                       {this, &GameResultPopup::EditProfilePhoneNumberButtonClick}));
}

void GameResultPopup::EditProfilePhoneNumberButtonClick() {
    // The popup would cover the form
    if (neighbours::showOnTop(PanelType::PanelProfileUpdatePhoneNumber205) && isOpen() && !isClosing())
        startCloseSequence();
}

void GameResultPopup::OnCloseButtonClick() {
    if (m_phase == Phase::FadeIn) {
        m_fade.setSpeed(SpeedFast);
        setPhase(Phase::FastForward);
    } else if (m_phase == Phase::Idle) {
        startCloseSequence();
    }
}

bool GameResultPopup::TryHandleHardwareBack() {
    if (!isShown() || !isOpen()) return false;
    OnCloseButtonClick();
    return true;
}

void GameResultPopup::startCloseSequence() {
    m_resultTutorial.stop();
    flyPrizes();
    play("effects/ConfirmButton", "effects/ClosePanel");
    AnalyticsManager::LogEvent(u"GameReward:End"_s);
    setPhase(Phase::FadeOut);
    fade(m_fadeOut, FadeOutWaitSeconds, [this] {
        finish();
        if (isShown())
            m_dailyPrizeTutorial =
                startRoutine(MenuTurn::tutorial(MenuTurn::DailyPrize, u"DailyPrize"_s, 0.5));
    });
}

void GameResultPopup::flyPrizes() {
    auto* flights = CurrencyAnimationManager::Instance();
    if (!flights) return;
    for (const PrizeGameResult& prize : std::as_const(m_result.prizeGameResults)) {
        const Unit* unit = unitOf(prize);
        if (!unit || !unit->flies || !prize.Amount || !m_prizes.contains(unit->name)) continue;
        QQuickItem* from = m_prizeItems.value(unit->name);
        const int icons = int(std::clamp<qint64>(*prize.Amount, 0, std::numeric_limits<int>::max()));
        if (from)
            flights->PlayFromUiRectToDefaultCurrencyPos(*unit->flies, from, icons, *prize.Amount,
                                                        balance(unit->id) - *prize.Amount);
    }
}

void GameResultPopup::finish() {
    m_fade.kill();
    setPhase(Phase::Hidden);
}

void GameResultPopup::setPhase(Phase phase) {
    m_phase = phase;
    emit stateChanged();
}

void GameResultPopup::fade(double& value, double seconds, std::function<void()> done) {
    m_fade = host::tween::value(this, 0, 1, seconds,
                                [this, &value](double part) {
                                    value = part;
                                    emit fadeChanged();
                                })
                 .onComplete(std::move(done))
                 .start();
}

void GameResultPopup::play(const char* won, const char* lost) {
    auto* sound = SoundManager::Instance();
    const QString name = QString::fromLatin1(outcome() == Won ? won : lost);
    if (sound) sound->Play(host::AudioClip::load(u":/assets/sounds/%1.wav"_s.arg(name)), 1, 0);
}

void GameResultPopup::startResultTutorial() {
    if (isOpen()) m_resultTutorial = startRoutine(pageTutorial(object(), u"gameResult"_s, 2));
}
