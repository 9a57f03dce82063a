#include "Games/Mafia/Narrator/MafiaUISoundManager.h"

#include "Host/Audio/AudioSource.h"
#include "UI/Sound/SoundManager.h"

static constexpr double ReadingTime = 3;

// A source of the table's own: he falls silent when it closes, and no other sound takes his voice
void MafiaUISoundManager::onCreated() { audioSource = object()->add<host::AudioSource>(); }

void MafiaUISoundManager::PlaySound(Clips clips, std::function<void()> callback) {
    std::erase(clips, nullptr);
    startRoutine(play(std::move(clips), std::move(callback)));
}

void MafiaUISoundManager::PlaySound(const host::AudioClipPtr& clip) {
    const SoundManager* sounds = SoundManager::Instance();
    const float volume = sounds ? sounds->GetSoundVolume() : 1;
    if (volume > 0) audioSource->playOnce(clip, volume);
}

host::Routine MafiaUISoundManager::play(Clips clips, std::function<void()> callback) {
    for (const host::AudioClipPtr& clip : clips) {
        PlaySound(clip);
        co_await host::seconds(clip->length());
    }
    if (callback) callback();
}

void MafiaUISoundManager::ShowCaption(const QString& text, double seconds) {
    set(m_caption, text);
    m_captionRun.stop();
    m_captionRun = startRoutine(hideCaption(std::max(seconds, ReadingTime)));
}

host::Routine MafiaUISoundManager::hideCaption(double seconds) {
    co_await host::seconds(seconds);
    set(m_caption, QString());
}
