/*
 * Lets QML pages list panels, sounds and music tracks by name and start the one that was tapped.
 * Names travel as text: namesOf() reads them from an enum's metadata and valueOf() turns one back
 * into its value. The other tools are looked up in the loaded scenes at each call, and a call does
 * nothing when its tool isn't there. No state is kept between calls.
 */
#pragma once

#include "DevTools/Aids/GameInformationForDebug.h"
#include "DevTools/Aids/SceneAids.h"
#include "Host/Scene/Scenes.h"
#include "Logging/VelkInGameConsole.h"
#include "UI/Developer/UserInfo.h"
#include "UI/Panels/UiManager.h"
#include "UI/Sound/SoundManager.h"
#include "UI/Widgets/ScreenshotHandler.h"

//! What developer pages list by name and start at a tap.
class DeveloperLists : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    using QObject::QObject;

    // Empty as long as there is no UiManager.
    Q_INVOKABLE static QStringList panels() {
        QStringList names;
        if (const UiManager* manager = UiManager::Instance())
            for (const PanelType type : manager->PanelDictionary.keys())
                names << PanelTypes::name(type);
        // Sorted by text, whatever order the dictionary gives its keys in.
        names.sort();
        return names;
    }
    //! Alone; the main menu follows when it closes and leaves nothing.
    Q_INVOKABLE static void showPanel(const QString& name);

    Q_INVOKABLE static QStringList effects() { return namesOf<SoundType>(); }
    Q_INVOKABLE static QStringList tracks() { return namesOf<MusicType>(); }
    Q_INVOKABLE static void play(const QString& effect) {
        if (SoundManager* sound = SoundManager::Instance()) sound->Play(valueOf<SoundType>(effect));
    }
    //! No name is silence.
    Q_INVOKABLE static void playMusic(const QString& track) {
        SoundManager* sound = SoundManager::Instance();
        if (!sound) return;
        if (track.isEmpty())
            sound->StopBackgroundMusic();
        else
            sound->PlayBackgroundMusic(valueOf<MusicType>(track));
    }

    Q_INVOKABLE static void findMissing() {
        if (auto* scan = host::Scenes::instance()->find<FindMissingScripts>()) scan->FindMissing();
    }
    Q_INVOKABLE static void takeScreenshot() {
        if (auto* shots = host::Scenes::instance()->find<ScreenshotHandler>()) shots->TakeGameScreenshot();
    }
    Q_INVOKABLE static void toggleInformation() {
        // This has to find the line while its object is inactive too, or a second tap could not
        // bring it back.
        if (auto* line = host::Scenes::instance()->find<GameInformationForDebug>(true))
            line->object()->setActive(!line->object()->activeSelf());
    }
    Q_INVOKABLE static void toggleLog() {
        if (auto* console = host::Scenes::instance()->find<VelkInGameConsole>(true))
            console->setOpen(!console->isOpen());
    }

    //! Somebody to look at: 0 a stranger, 1 a person who asked for friendship.
    Q_INVOKABLE static void showPerson(UserInfo* card, int number) {
        // The user is made up on the spot. Number 0 gives id 1000, level 24, online and with a
        // description; number 1 gives id 1001, level 23, offline and without one, so the card can
        // be seen in both states.
        auto user = std::make_shared<User>();
        user->Id = 1000 + number;
        user->Name = number == 0 ? "نگار ستوده" : "آرش کمانگیر";
        user->Username = number == 0 ? "negar_s" : "arash_k";
        user->Description = number == 0 ? "تخته نرد را از پدربزرگم یاد گرفتم" : "";
        user->UserCoin = 12400;
        user->UserGem = 86;
        user->UserLevel = 24 - number;
        user->IsOnline = number == 0;
        card->SetUserData(user);
        Friend row;
        row.FriendStatusId = number == 0 ? 0 : 4;
        card->CheckStatus(row);
    }

private:
    template <class Enum>
    static Enum valueOf(const QString& name) {
        // keyToValue() gives -1 for a name that the enum lacks, so callers should pass names taken
        // from the lists above.
        return Enum(QMetaEnum::fromType<Enum>().keyToValue(name.toLatin1()));
    }
    template <class Enum>
    static QStringList namesOf() {
        // Works for enums that are registered with Qt's meta-object system; the keys come in the
        // order of their declaration.
        const auto all = QMetaEnum::fromType<Enum>();
        QStringList names;
        for (int i = 0; i < all.keyCount(); ++i)
            names << all.key(i);
        return names;
    }
};
