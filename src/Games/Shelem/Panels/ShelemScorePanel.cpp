/*
 * Collects the round scores and opens or closes their panel by animating its size. Show and Hide
 * each stop the running tween and start from the current size, so turning round midway makes no
 * jump.
 */
#include "Games/Shelem/Panels/ShelemScorePanel.h"

#include "Host/Motion/Tween.h"

void ShelemScorePanel::CreateRoundScore(const RoundScores& roundScores) {
    // Relies on rising ids: after rounds 1 and 2, a list of 1, 2 and 3 adds only 3.
    for (const gamelogic::ShelemRoundScoreData& round : roundScores)
        if (_cells.isEmpty() || round.id > _cells.last().id) _cells.append(round);
    emit changed();
}

void ShelemScorePanel::Show(bool backBtnActivity) {
    set(backButton, backBtnActivity);
    object()->setActive(true);
    host::tween::killOwnedBy(this);
    host::tween::value(this, m_size, 1, 0.5, [this](double size) { set(m_size, size); })
        .ease(host::Ease::OutBack)
        .owner(this);
}

void ShelemScorePanel::Hide() {
    host::tween::killOwnedBy(this);
    host::tween::value(this, m_size, 0, 0.5, [this](double size) { set(m_size, size); })
        .ease(host::Ease::InBack)
        .owner(this)
        .onComplete([this] { object()->setActive(false); });
}

bool ShelemScorePanel::TryHandleHardwareBack() {
    if (!isShown() || !backButton) return false;
    Hide();
    return true;
}
