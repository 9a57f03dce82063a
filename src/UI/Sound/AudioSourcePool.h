#pragma once

#include "Host/Audio/AudioSource.h"
#include "Host/Scene/Ref.h"

#include <QList>

//! A limited number of sound sources that are used again and again. Idle ones are inactive.
class AudioSourcePool {
public:
    AudioSourcePool(host::SceneObject* parent, int initialSize, int maxSize);

    //! A new idle source.
    void Create();
    //! An idle source, made if need be; when all are busy, the one that has played longest, which stops.
    host::AudioSource* Get();
    //! Takes back the sources that have ended.
    void CleanupFinished();
    void Return(host::AudioSource* source);
    void StopAll();
    int ActiveCount() const { return int(active.size()); }

private:
    void idle(host::AudioSource* source);

    host::Ref<host::SceneObject> parent;
    QList<host::AudioSource*> available; // the first is used next
    QList<host::AudioSource*> active;    // in the order in which they were handed out
    int maxSize;
    int createdCount = 0;
};
