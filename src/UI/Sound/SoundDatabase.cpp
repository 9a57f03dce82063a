/*
 * Builds the sound lists from the app's resources and looks up, adds and removes items by kind.
 * `shipped` walks both enumerations, lets `clips` probe for numbered files under each value's name
 * and appends one item per clip, so a kind without files gets no item at all. The lookups return
 * pointers into the lists, which hold only until the list is next changed.
 */
#include "UI/Sound/SoundDatabase.h"

#include <QFile>

#include <algorithm>

template <class Item, class Type>
static const Item* firstWithClip(const QList<Item>& items, Type type) {
    const auto found = std::find_if(items.begin(), items.end(),
                                    [type](const Item& item) { return item.type == type && item.clip; });
    return found == items.end() ? nullptr : &*found;
}

template <class Item>
static void addOnce(QList<Item>& items, const Item& item) {
    // Only the kind is compared, so a second variant of a kind is turned away even if its clip
    // differs.
    if (std::none_of(items.begin(), items.end(),
                     [&item](const Item& other) { return other.type == item.type; }))
        items.append(item);
}

const SoundItem* SoundDatabase::GetSound(SoundType type) const { return firstWithClip(sounds, type); }
const MusicItem* SoundDatabase::GetMusic(MusicType type) const { return firstWithClip(music, type); }
void SoundDatabase::AddSound(const SoundItem& item) { addOnce(sounds, item); }
void SoundDatabase::AddMusic(const MusicItem& item) { addOnce(music, item); }
void SoundDatabase::RemoveSound(SoundType type) {
    sounds.removeIf([type](const SoundItem& item) { return item.type == type; });
}
void SoundDatabase::RemoveMusic(MusicType type) {
    music.removeIf([type](const MusicItem& item) { return item.type == type; });
}

//! The files of a kind: <Name>.wav, <Name>-2.wav, ...
static QList<host::AudioClipPtr> clips(const QString& folder, const QString& name) {
    QList<host::AudioClipPtr> found;
    // Counting stops at the first missing number: with Slider.wav, Slider-2.wav and Slider-4.wav,
    // the last one is not found.
    for (int number = 1;; ++number) {
        const QString path = QStringLiteral(":/assets/sounds/%1/%2%3.wav")
                                 .arg(folder, name, number > 1 ? "-" + QString::number(number) : QString());
        if (!QFile::exists(path)) return found;
        found.append(host::AudioClip::load(path));
    }
}

std::shared_ptr<SoundDatabase> SoundDatabase::shipped() {
    // What is heard all the time stays in the background; signals keep their pitch
    const auto volume = [](SoundType type) {
        switch (type) {
        case SoundType::Slider:
        case SoundType::DropdownList:
            return 0.5f;
        case SoundType::ButtonClick:
        case SoundType::ToggleButton:
        case SoundType::RoomItemClick:
            return 0.7f;
        default:
            return 0.85f;
        }
    };
    const auto pitchVariation = [](SoundType type) {
        // Relies on Help to Error, 10 to 13, being one unbroken run in `SoundType`.
        const bool isSignal = type >= SoundType::Help && type <= SoundType::Error;
        return isSignal ? 0 : 0.04f;
    };
    auto database = std::make_shared<SoundDatabase>();
    const auto effects = QMetaEnum::fromType<SoundType>();
    for (int i = 0; i < effects.keyCount(); ++i) {
        const auto type = SoundType(effects.value(i));
        // The key is also the file name, so a value renamed without its files loses its sounds.
        // Items are appended directly because `AddSound` would keep only the first variant.
        for (const auto& clip : clips("effects", effects.key(i)))
            database->sounds.append({type, clip, volume(type), pitchVariation(type)});
    }
    const auto tracks = QMetaEnum::fromType<MusicType>();
    for (int i = 0; i < tracks.keyCount(); ++i)
        for (const auto& clip : clips("music", tracks.key(i)))
            database->music.append({MusicType(tracks.value(i)), clip, 0.5f});
    return database;
}
