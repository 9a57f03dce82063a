#include "Games/InGame/StickerMessage.h"

#include "Host/Input/Input.h"
#include "Host/Layout/TextTools.h"
#include "Host/Scene/Scenes.h"

#include <QQuickWindow>

void StickerMessage::onStarted() {
    if (!m_intro.isRunning()) object()->setActive(false);
}

void StickerMessage::StartShow(const QString& sticker) { show(sticker, {}); }

void StickerMessage::StartShowText(const QString& body) {
    if (const QString preview = TrimPreview(body, textPreviewLength); !preview.isEmpty()) show({}, preview);
}

void StickerMessage::show(const QString& sticker, const QString& text) {
    m_sticker = sticker;
    m_text = text;
    emit changed();
    object()->setActive(true);
    m_intro.stop();
    m_intro = startRoutine(intro());
}

host::Routine StickerMessage::intro() {
    object()->setScale(0);
    co_await host::tween::scale(object(), 1, 0.5).ease(Defult_Ease).start();
    co_await host::seconds(2);
    co_await host::tween::scale(object(), 0, 0.25).ease(host::Ease::Flash).start();
}

bool StickerMessage::isInSight() const {
    const QQuickItem* seat = object()->parentItem();
    const host::Input* input = host::Input::instance();
    if (!seat || !seat->isVisible() || !input->window()) return false;
    const QSizeF window = input->window()->size();
    // What is as large as a page, and not only there to take touches
    const auto covers = [&](const QQuickItem* item) {
        const QRectF area = item->mapRectToScene(item->boundingRect());
        return item->flags().testFlag(QQuickItem::ItemHasContents) && item->opacity() > 0 &&
               area.width() * area.height() > 0.75 * window.width() * window.height();
    };
    for (const QQuickItem* item : input->itemsAt(seat->mapToScene({seat->width() / 2, seat->height() / 2}))) {
        if (item == seat || item->isAncestorOf(seat)) return true;
        if (covers(item)) return false;
    }
    return true;
}

QString StickerMessage::TrimPreview(const QString& body, int limit) {
    const QString text = body.trimmed();
    return limit > 0 && text.size() > limit ? host::cutText(text, limit) + QStringLiteral("...") : text;
}

std::vector<StickerMessage*> StickerMessage::ofChair(int chair) {
    auto bubbles = host::Scenes::instance()->findAll<StickerMessage>(true);
    std::erase_if(bubbles,
                  [chair](auto* bubble) { return !bubble->enabled() || bubble->MyPlayerIndex != chair; });
    return bubbles;
}
