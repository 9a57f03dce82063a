#include "Games/InGame/StickerMessage.h"

#include "Host/Layout/TextTools.h"
#include "Host/Scene/Scenes.h"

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
