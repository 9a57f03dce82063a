/*
 * Names the kinds of sounds and music for C++ and QML and turns their values into text. The names
 * count at run time too, as the sound database builds its file names from them.
 */
#pragma once

#include <QMetaEnum>
#include <QObject>
#include <QtQml/qqmlregistration.h>

//! The kinds of short sounds. In QML and C++: `SoundType.ButtonClick`, `SoundType::ButtonClick`.
class SoundTypes : public QObject {
    Q_OBJECT
    QML_NAMED_ELEMENT(SoundType)
    QML_UNCREATABLE("only its values are used")

public:
    // Help to Error must stay next to each other, because the database tells signals from other
    // sounds by that range.
    enum SoundType : qint32 {
        MainMenuBottomButton = 0,
        ButtonClick = 1,
        ToggleButton = 2,
        DropdownList = 3,
        Slider = 4,
        BackButton = 5,
        ConfirmButton = 6,
        CancelButton = 7,
        PopUp = 8,
        ClosePanel = 9,
        Help = 10,
        Information = 11,
        Warning = 12,
        Error = 13,
        RoomItemClick = 14,
        PresentSeatDown = 15,
        PresentSeatUp = 16,
        PresentReady = 17,
        PresentNotReady = 18,
        PresentSeatDownBot = 19,
        PresentSeatUpBot = 20,
    };
    Q_ENUM(SoundType)
};
using SoundType = SoundTypes::SoundType;

//! The kinds of background music.
class MusicTypes : public QObject {
    Q_OBJECT
    QML_NAMED_ELEMENT(MusicType)
    QML_UNCREATABLE("only its values are used")

public:
    enum MusicType : qint32 { MainMenu = 0, Gameplay = 1, Victory = 2, Defeat = 3, Lobby = 4, Shop = 5 };
    Q_ENUM(MusicType)
};
using MusicType = MusicTypes::MusicType;

//! The name of an enumeration's value.
template <class Enum>
QString enumName(Enum value) {
    // A number that is no value of the enumeration has no key, which gives an empty string.
    return QString::fromLatin1(QMetaEnum::fromType<Enum>().valueToKey(int(value)));
}
