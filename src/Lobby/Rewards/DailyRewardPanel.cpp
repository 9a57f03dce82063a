/*
 * Fades the hub in and out, switches its sections and passes on the indicator's news about waiting
 * rewards. Closing starts with a fade, and `closed` is emitted when it ends or when the panel is
 * hidden before that. m_isClosing links these steps and is reset by the next onShown.
 */
#include "Lobby/Rewards/DailyRewardPanel.h"

#include "Host/Layout/OpacityGroup.h"
#include "Host/Scene/Scenes.h"
#include "UI/Pages/InSight.h"
#include "UI/Sound/SoundManager.h"

using namespace host;

void DailyRewardPanel::onShown() {
    m_isClosing = false;
    // Undoes the block on input that BackCloseButtonClick sets.
    OpacityGroup::of(object())->setInteractable(true);
    object()->setOpacity(0);
    m_fade = tween::fade(object(), 1, fadeDuration).unscaled().start();
    // Looked up until found, then kept, so the signal is connected once and not at each showing.
    if (!m_attention) {
        m_attention = Scenes::instance()->find<DailyRewardsAttentionIndicator>(true);
        if (m_attention)
            connect(m_attention, &DailyRewardsAttentionIndicator::decided, this,
                    &DailyRewardPanel::waitingChanged);
    }
    emit waitingChanged();
}

void DailyRewardPanel::onHidden() {
    m_fade.kill();
    // The menu may go while the hub still fades: it must not be there when the menu comes back
    if (std::exchange(m_isClosing, false)) emit closed();
}

void DailyRewardPanel::select(int section) {
    if (section == m_section) return;
    m_section = section;
    emit sectionChanged();
    SoundManager::playEffect(SoundType::ButtonClick);
}

void DailyRewardPanel::BackCloseButtonClick() {
    // A second tap during the fade must not restart it.
    if (m_isClosing || !isShown()) return;
    m_isClosing = true;
    SoundManager::playEffect(SoundType::ClosePanel);
    OpacityGroup::of(object())->setInteractable(false);
    m_fade = tween::fade(object(), 0, fadeDuration).unscaled().onComplete([this] { emit closed(); }).start();
}

bool DailyRewardPanel::TryHandleHardwareBack() {
    // Returning false leaves the back key to others, as when the panel is shown but covered.
    if (!isShown() || !isInSight(object())) return false;
    BackCloseButtonClick();
    return true;
}
