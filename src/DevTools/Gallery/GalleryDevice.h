/*
 * Passes calls from QML on to the camera permission and to the app's languages, and keeps no state
 * beyond the permission helper.
 */
#pragma once

#include "Core/App/VelkLocalization.h"
#include "UI/Developer/Widgets/PermissionAndroid.h"

#include <QtQml/qqmlregistration.h>

//! For the gallery: the small parts that QML can't make by itself.
class GalleryDevice : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    using QObject::QObject;

    Q_INVOKABLE bool mayUseCamera() const { return m_permission.CheckCameraPermission(); }
    Q_INVOKABLE void askForCamera() const { m_permission.GetCameraPermission(); }
    // A temporary object fills the list, so nothing ties the drop-down to this gallery object
    // afterwards.
    Q_INVOKABLE static void listLanguages(QObject* dropDown) {
        VelkLocalization().SetLocalizations(dropDown);
    }
    Q_INVOKABLE static void chooseLanguage(int index) { VelkLocalization::SetDefaultLanguage(index); }

private:
    PermissionAndroid m_permission;
};
