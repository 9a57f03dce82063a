#pragma once

#include "Host/Scene/Ref.h"
#include "Host/Scene/SceneComponent.h"
#include "UI/Popups/PopupExclusionGroup.h"
#include "UI/Popups/PopupSoundConfig.h"

#include <QQmlComponent>

//! The settings of the popup system, made in the scene, and what its parts share.
class PopupContext : public QObject {
    Q_OBJECT
    QML_ELEMENT
    // Templates: scene objects with a popup component of their kind
    Q_PROPERTY(QQmlComponent* dialogTemplate MEMBER dialogTemplate)
    Q_PROPERTY(QQmlComponent* toastTemplate MEMBER toastTemplate)
    Q_PROPERTY(QQmlComponent* notificationTemplate MEMBER notificationTemplate)
    Q_PROPERTY(QQmlComponent* loadingTemplate MEMBER loadingTemplate)
    Q_PROPERTY(QQmlComponent* bannerTemplate MEMBER bannerTemplate)
    Q_PROPERTY(PopupSoundConfig* soundConfig MEMBER soundConfig)
    Q_PROPERTY(bool allowMultipleDialogs MEMBER allowMultipleDialogs)
    Q_PROPERTY(int maxActiveToasts MEMBER maxActiveToasts)
    Q_PROPERTY(double toastSpawnDelay MEMBER toastSpawnDelay)
    Q_PROPERTY(double toastSlotHeight MEMBER toastSlotHeight)
    Q_PROPERTY(double toastSpacing MEMBER toastSpacing)

public:
    struct PoolSize {
        int initial, max;
    };

    using QObject::QObject;

    QQmlComponent* dialogTemplate = nullptr;
    QQmlComponent* toastTemplate = nullptr;
    QQmlComponent* notificationTemplate = nullptr;
    QQmlComponent* loadingTemplate = nullptr;
    QQmlComponent* bannerTemplate = nullptr;
    PopupSoundConfig* soundConfig = nullptr;

    bool allowMultipleDialogs = false;
    int maxActiveToasts = 3;
    double toastSpawnDelay = 0.15; //!< seconds
    double toastSlotHeight = 80;
    double toastSpacing = 10;

    PoolSize dialogPool{2, 5}, toastPool{3, 10}, notificationPool{2, 5}, loadingPool{1, 2}, bannerPool{2, 5};

    // Made at initialisation when the scene gives none; later ones are drawn above
    host::Ref<host::SceneObject> dialogContainer, toastContainer, notificationContainer, loadingContainer,
        bannerContainer;
    //! Runs the timed routines of the popup system.
    host::SceneComponent* runner = nullptr;
    PopupExclusionGroup exclusiveGroup;
};
