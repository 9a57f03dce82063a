#pragma once

#include "Host/Scene/SceneComponent.h"

//! For developers: starts a tutorial by a key, or by itself a moment after it is there.
class TestTutorial : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString tutorialID MEMBER tutorialID NOTIFY changed)
    Q_PROPERTY(int startKey MEMBER startKey)
    Q_PROPERTY(bool autoStartOnAwake MEMBER autoStartOnAwake)
    Q_PROPERTY(double autoStartDelay MEMBER autoStartDelay)
    //! All that the app has.
    Q_PROPERTY(QStringList tutorials READ tutorials CONSTANT)

public:
    using SceneComponent::SceneComponent;
    Q_INVOKABLE void start() const;
    //! Tutorials that were seen can be started again.
    Q_INVOKABLE void forget() const;
    static QStringList tutorials();

signals:
    void changed();

protected:
    void onStarted() override;
    void onFrame() override;

private:
    static bool ValidateTutorialManager();

    QString tutorialID = QStringLiteral("welcome");
    int startKey = Qt::Key_T;
    bool autoStartOnAwake = false;
    double autoStartDelay = 2;
};
