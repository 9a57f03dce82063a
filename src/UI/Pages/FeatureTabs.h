#pragma once

#include "Core/App/Feature.h"

#include <QtQml/qqmlregistration.h>

//! For pages with places that other features fill.
class FeatureTabs : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    using QObject::QObject;
    //! Empty while nobody fills the place.
    Q_INVOKABLE static QUrl page(const QString& tab) { return Feature::menuTab(tab); }
};
