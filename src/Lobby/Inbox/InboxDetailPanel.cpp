#include "Lobby/Inbox/InboxDetailPanel.h"

#include "Core/Records/PersianDate.h"

using namespace host;

void InboxDetailPanel::Show(const InboxItemDto& data, std::function<void()> onBack) {
    _onBack = std::move(onBack);
    m_back.reset();
    m_fade.kill();
    m_scale.kill();
    SceneObject* page = object();
    page->setActive(true);
    page->setEnabled(true);
    page->setOpacity(0);
    page->setScale(0.92);
    m_isOpen = true;
    m_title = data.title;
    m_description = data.description;
    m_date = persian::dayText(data.createdAt.toLocal().date());
    m_blocks.clear();
    emit changed(); // blocks that are equal to the last message's are made anew all the same
    for (const auto& block : data.listItem)
        m_blocks.append(QVariant::fromValue(block));
    emit changed();
    m_fade = tween::fade(page, 1, fadeDuration).unscaled();
    m_scale = tween::scale(page, 1, fadeDuration).ease(Ease::OutBack).unscaled();
}

void InboxDetailPanel::Hide() {
    m_isOpen = false;
    SceneObject* page = object();
    page->setEnabled(false);
    m_fade.kill();
    m_scale.kill();
    if (!page->activeSelf()) return;
    m_fade = tween::fade(page, 0, fadeDuration).unscaled();
    m_scale = tween::scale(page, 0.92, fadeDuration).ease(Ease::InBack).unscaled().onComplete([page] {
        page->setActive(false);
    });
}

void InboxDetailPanel::OnBackClicked() {
    if (!m_isOpen) return; // on its way out already
    Hide();
    const auto wait = std::chrono::duration<double>(fadeDuration * 0.2);
    m_back = RealTime::after(std::chrono::duration_cast<RealTime::Duration>(wait), [this] {
        if (_onBack) _onBack();
    });
}

bool InboxDetailPanel::TryHandleHardwareBack() {
    if (!object()->isActive()) return false;
    OnBackClicked();
    return true;
}
