#pragma once

#include "Host/Audio/AudioClip.h"

#include <QQmlComponent>
#include <QQmlListProperty>
#include <QQuickItem>

//! The parts of the tutorial layer, as its QML file puts them together.
class TutorialView : public QObject {
    Q_OBJECT
    QML_ELEMENT
    //! All of the layer; shown while a tutorial runs.
    Q_PROPERTY(QQuickItem* tutorialCanvas MEMBER tutorialCanvas)
    //! Darkens the screen and keeps touches from what lies below.
    Q_PROPERTY(QQuickItem* darkOverlayGroup MEMBER darkOverlayGroup)
    //! Holds what is lit up.
    Q_PROPERTY(QQuickItem* highlightParent MEMBER highlightParent)
    //! Takes a press anywhere, also on what is lit up; shown while such a press goes on.
    Q_PROPERTY(QQuickItem* lockScreen MEMBER lockScreen)
    Q_PROPERTY(QQuickItem* dialogBox MEMBER dialogBox)
    Q_PROPERTY(QQuickItem* characterNameText MEMBER characterNameText)
    //! A RevealText.
    Q_PROPERTY(QQuickItem* dialogText MEMBER dialogText)
    Q_PROPERTY(QQuickItem* nextButton MEMBER nextButton)
    Q_PROPERTY(QQuickItem* characterImage MEMBER characterImage)
    //! The frame round a lit element: gets its `element` and `colour`.
    Q_PROPERTY(QQmlComponent* outline MEMBER outline)
    //! Where dialog box and narrator may stand, by the numbers in the step tables.
    Q_PROPERTY(QQmlListProperty<QQuickItem> dialogBoxPositions READ boxPlaces)
    Q_PROPERTY(QQmlListProperty<QQuickItem> characterImagePositions READ characterPlaces)

public:
    using QObject::QObject;

    QQuickItem* tutorialCanvas = nullptr;
    QQuickItem* darkOverlayGroup = nullptr;
    QQuickItem* highlightParent = nullptr;
    QQuickItem* lockScreen = nullptr;
    QQuickItem* dialogBox = nullptr;
    QQuickItem* characterNameText = nullptr;
    QQuickItem* dialogText = nullptr;
    QQuickItem* nextButton = nullptr;
    QQuickItem* characterImage = nullptr;
    QQmlComponent* outline = nullptr;
    QList<QQuickItem*> dialogBoxPositions, characterImagePositions;
    host::AudioClipPtr typingSound = host::AudioClip::load(":/assets/sounds/effects/Slider.wav");
    host::AudioClipPtr popupSound = host::AudioClip::load(":/assets/sounds/effects/PopUp.wav");

private:
    QQmlListProperty<QQuickItem> boxPlaces() { return {this, &dialogBoxPositions}; }
    QQmlListProperty<QQuickItem> characterPlaces() { return {this, &characterImagePositions}; }
};
