/*
 * Lends sound sources out of a limited stock. Get first takes back the ended ones, then uses an
 * idle source, makes one while fewer than maxSize exist, or takes over the one handed out longest
 * ago. Sources that come back are stopped, emptied and deactivated by idle.
 */
#include "UI/Sound/AudioSourcePool.h"

AudioSourcePool::AudioSourcePool(host::SceneObject* parent, int initialSize, int maxSize)
    : parent(parent), maxSize(maxSize) {
    for (int i = 0; i < initialSize; ++i)
        Create();
}

void AudioSourcePool::Create() {
    auto* object = new host::SceneObject(parent);
    object->setObjectName("PooledAudio_" + QString::number(createdCount++));
    object->setActive(false);
    available.append(object->add<host::AudioSource>());
}

host::AudioSource* AudioSourcePool::Get() {
    CleanupFinished();
    if (available.isEmpty() && createdCount < maxSize) Create();
    host::AudioSource* source = available.isEmpty() ? active.takeFirst() : available.takeFirst();
    source->stop();
    source->object()->setActive(true);
    active.append(source);
    return source;
}

void AudioSourcePool::CleanupFinished() {
    // Return removes the entry from active, so going backwards keeps the indexes still to come
    // valid.
    for (auto i = active.size() - 1; i >= 0; --i)
        if (!active[i]->isPlaying()) Return(active[i]);
}

void AudioSourcePool::Return(host::AudioSource* source) {
    active.removeOne(source);
    idle(source);
}

void AudioSourcePool::StopAll() {
    // active is emptied at once, before its sources go idle.
    for (host::AudioSource* source : std::exchange(active, {}))
        idle(source);
}

void AudioSourcePool::idle(host::AudioSource* source) {
    source->stop();
    source->setClip(nullptr);
    source->object()->setActive(false);
    available.append(source);
}
