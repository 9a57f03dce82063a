/*
 * Holds the sounds and volumes of the popup system as properties that QML can set.
 * PopupSoundManager reads the fields anew for each sound, so a changed URL or volume counts from
 * the next one on. The clips themselves are loaded when first asked for and then kept by URL.
 */
#pragma once

#include "Host/Audio/AudioClip.h"
#include "UI/Popups/ToastRequest.h"

#include <QHash>
#include <QObject>
#include <QUrl>
#include <QtQml/qqmlregistration.h>

//! The popup system's clips and volumes. Each clip is the URL of a packaged WAV file; empty ones are silent.
class PopupSoundConfig : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QUrl dialogShowSound MEMBER dialogShowSound)
    Q_PROPERTY(QUrl dialogHideSound MEMBER dialogHideSound)
    Q_PROPERTY(QUrl dialogConfirmSound MEMBER dialogConfirmSound)
    Q_PROPERTY(QUrl dialogCancelSound MEMBER dialogCancelSound)
    Q_PROPERTY(QUrl toastDefaultSound MEMBER toastDefaultSound)
    Q_PROPERTY(QUrl toastSuccessSound MEMBER toastSuccessSound)
    Q_PROPERTY(QUrl toastErrorSound MEMBER toastErrorSound)
    Q_PROPERTY(QUrl toastWarningSound MEMBER toastWarningSound)
    Q_PROPERTY(QUrl toastInfoSound MEMBER toastInfoSound)
    Q_PROPERTY(QUrl notificationShowSound MEMBER notificationShowSound)
    Q_PROPERTY(QUrl notificationHideSound MEMBER notificationHideSound)
    Q_PROPERTY(QUrl notificationClickSound MEMBER notificationClickSound)
    Q_PROPERTY(QUrl loadingShowSound MEMBER loadingShowSound)
    Q_PROPERTY(QUrl loadingHideSound MEMBER loadingHideSound)
    Q_PROPERTY(QUrl bannerShowSound MEMBER bannerShowSound)
    Q_PROPERTY(QUrl bannerHideSound MEMBER bannerHideSound)
    Q_PROPERTY(QUrl bannerClickSound MEMBER bannerClickSound)
    Q_PROPERTY(QUrl buttonClickSound MEMBER buttonClickSound)
    Q_PROPERTY(QUrl backgroundClickSound MEMBER backgroundClickSound)
    Q_PROPERTY(double masterVolume MEMBER masterVolume)
    Q_PROPERTY(double dialogVolume MEMBER dialogVolume)
    Q_PROPERTY(double toastVolume MEMBER toastVolume)
    Q_PROPERTY(double notificationVolume MEMBER notificationVolume)
    Q_PROPERTY(double buttonVolume MEMBER buttonVolume)
    Q_PROPERTY(double bannerVolume MEMBER bannerVolume)

public:
    using QObject::QObject;

    //! The type's own clip, or the default one where it has none.
    QUrl GetToastSound(ToastType type) const;
    //! Read once and kept; null when there is none.
    host::AudioClipPtr clip(const QUrl& url);

    // All four are played at dialogVolume.
    QUrl dialogShowSound, dialogHideSound, dialogConfirmSound, dialogCancelSound;
    // toastDefaultSound serves ToastType::Default and each type whose own URL is empty; if it is
    // empty too, the toast is silent.
    QUrl toastDefaultSound, toastSuccessSound, toastErrorSound, toastWarningSound, toastInfoSound;
    QUrl notificationShowSound, notificationHideSound, notificationClickSound;
    // These have no volume of their own and play at the master's alone.
    QUrl loadingShowSound, loadingHideSound;
    QUrl bannerShowSound, bannerHideSound, bannerClickSound;
    // Both go by buttonVolume, the background click too.
    QUrl buttonClickSound, backgroundClickSound;

    // Each kind's is multiplied by the master's
    double masterVolume = 1;
    double dialogVolume = 1;
    // With a masterVolume of 0.5 a toast plays at 0.5 * 0.8 = 0.4.
    double toastVolume = 0.8;
    double notificationVolume = 0.9;
    double buttonVolume = 0.7;
    double bannerVolume = 0.9;

private:
    // Filled by clip(); fields that name the same URL share one entry, and nothing is taken out
    // while the config lives.
    QHash<QUrl, host::AudioClipPtr> m_clips;
};
