/*
 * Sets how far currency icons scatter, how large they get and how long each stretch of their
 * flight lasts. The defaults also serve when no config is assigned.
 */
#pragma once

#include "Host/Motion/Ease.h"

#include <QObject>
#include <QtQml/qqmlregistration.h>

//! How currency flies. Times in seconds, lengths in canvas units.
class CurrencyAnimationConfig : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double delayBetweenIcons MEMBER DelayBetweenIcons)
    Q_PROPERTY(double spreadRadius MEMBER SpreadRadius)
    Q_PROPERTY(double startScale MEMBER StartScale)
    Q_PROPERTY(double maxScale MEMBER MaxScale)
    Q_PROPERTY(double endScale MEMBER EndScale)
    Q_PROPERTY(double scatterDuration MEMBER ScatterDuration)
    Q_PROPERTY(double pauseDuration MEMBER PauseDuration)
    Q_PROPERTY(double moveDuration MEMBER MoveDuration)

public:
    using QObject::QObject;

    // Between the starts of two icons of one flight: at 0.05 the tenth starts 0.45 s after the
    // first.
    double DelayBetweenIcons = 0.05;
    double SpreadRadius = 150;
    double StartScale = 0.5;
    double MaxScale = 1.2;
    double EndScale = 0.8;
    double ScatterDuration = 0.3;
    double PauseDuration = 0.1;
    double MoveDuration = 0.6;
    // No property exposes the two eases, so QML cannot set them.
    host::Ease ScatterEase = host::Ease::OutQuad;
    host::Ease MoveEase = host::Ease::InQuad;
};
