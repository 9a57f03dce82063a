/*
 * Holds what the QML panel shows around the choice of trump: points, trick marks and the time left
 * to choose. The game calls OnHokme for the scores and Ask for the choice; OpenPanel fills the
 * same fields when the user looks in between. OnWithBtn tells the two uses apart and decides
 * whether ExitPanel and the back key may close the panel.
 */
#include "Games/Hokm/Panels/HokmeWaittingForPickHokme.h"

#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmeNetwork.h"
#include "Games/Hokm/HokmePlayer.h"
#include "Games/Hokm/HokmeTable.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using hokm::manager;

// Partners sit two chairs apart. With chair 3 at the lower end, chair 1 gives -2 and is own, chair
// 0 gives -3 and is not.
bool HokmeWaittingForPickHokme::isOwnTeam(int chair) {
    return (chair - manager().PlayerList[0]->index) % 2 == 0;
}

void HokmeWaittingForPickHokme::OnHokme() {
    // From here the panel belongs to the game, so ExitPanel no longer closes it.
    OnWithBtn = false;
    const HokmeTable& table = *manager().table;
    const int gain0 = table.team_1_round - Team_0_AllScore, gain1 = table.team_2_round - Team_1_AllScore;
    if (gain0 > 0 || gain1 > 0) { // else the last gain stays in sight
        Team_0_NewScore = std::max(0, gain0);
        Team_1_NewScore = std::max(0, gain1);
    }
    Team_0_AllScore = table.team_1_round;
    Team_1_AllScore = table.team_2_round;
    emit changed();
}

void HokmeWaittingForPickHokme::Ask(bool isKing) {
    set(ChoiceHokmeOpition, isKing);
    m_clock.stop();
    m_counted = -1;
    if (isKing && manager().isOnline())
        m_clock.start(manager().network->StartTime, manager().network->TimeToPlay);
    emit changed();
}

host::Routine HokmeWaittingForPickHokme::HokmeTime() {
    const double length = manager().network->TimeToPlay;
    // Read before the clock stops; afterwards time() answers from m_counted. With 250 ms left the
    // steps are 150, 50 and 0.
    double left = 1000 * m_clock.secondsLeft();
    m_clock.stop();
    while (left > 0) {
        left = std::max(0., left - 100);
        set(m_counted, left / length);
        VelkLog::Log(QString::number(left));
        co_await host::seconds(0.1);
    }
}

void HokmeWaittingForPickHokme::SetDasts(int team1, int team2) {
    if (!isOwnTeam(0)) std::swap(team1, team2);
    set(Team_0_DastNumber, std::min(team1, 7));
    set(Team_1_DastNumber, std::min(team2, 7));
}

void HokmeWaittingForPickHokme::CreditKing(int chair) {
    int& tricks = isOwnTeam(chair) ? Team_0_DastNumber : Team_1_DastNumber;
    set(tricks, std::min(tricks + 1, 7));
}

void HokmeWaittingForPickHokme::OpenPanel() {
    if (object()->isActive()) return;
    OnHokme();
    const auto [team1, team2] = std::pair(manager().PlayerOn(0)->Dasts, manager().PlayerOn(1)->Dasts);
    SetDasts(team1, team2);
    ChoiceHokmeOpition = false;
    // Cleared after OnHokme, which may just have set a gain.
    Team_0_NewScore = Team_1_NewScore = 0;
    set(OnWithBtn, true);
    object()->setActive(true);
}

void HokmeWaittingForPickHokme::ExitPanel() {
    if (OnWithBtn) object()->setActive(false);
}

void HokmeWaittingForPickHokme::onHidden() {
    m_clock.stop();
    m_counted = -1;
    set(OnWithBtn, false);
}

void HokmeWaittingForPickHokme::onFixedStep() {
    if (m_clock.tick()) emit changed();
}

bool HokmeWaittingForPickHokme::TryHandleHardwareBack() {
    if (!isShown() || !OnWithBtn) return false;
    ExitPanel();
    return true;
}
