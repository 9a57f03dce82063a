#pragma once

// Takes the app's QML modules into a program. To be included in one source file of it.

#include <QtQml/QQmlExtensionPlugin>

Q_IMPORT_QML_PLUGIN(Velk_HostPlugin)
Q_IMPORT_QML_PLUGIN(Velk_AppPlugin)
Q_IMPORT_QML_PLUGIN(Velk_VoicePlugin)
Q_IMPORT_QML_PLUGIN(Velk_RoomsPlugin)
