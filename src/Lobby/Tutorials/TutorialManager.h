#pragma once

#include "Lobby/Tutorials/TutorialController.h"
#include "UI/Pages/Neighbours.h"

//! The guided tutorials: screens start them by id, and a device shows each of them once, whoever is signed
//! in. A tutorial darkens the screen, lets a storyteller speak, lifts elements of the screen into the light,
//! and may wait until the user taps one.
class TutorialManager : public host::SceneComponent, public TutorialHooks, public IHardwareBackHandler {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(TutorialView* view MEMBER view)
    Q_PROPERTY(bool isLastStep READ isLastStep NOTIFY stepChanged)

public:
    using SceneComponent::SceneComponent;
    static TutorialManager* Instance();

    void StartTutorial(const QString& id) override;
    void StartTutorial(const TutorialData& tutorial);
    void StartTutorialOnceWhenShown(const QString& id) override;
    bool IsTutorialActive() const override { return state.IsActive(); }
    bool IsTutorialCompleted(const QString& id) const override;
    bool isTargetShown(const QString& id) const override;
    Q_INVOKABLE void NextStep() { controller->NextStep(); }
    Q_INVOKABLE void SkipTutorial() { controller->SkipTutorial(); }
    Q_INVOKABLE void ClearData() { controller->ClearData(); }
    Q_INVOKABLE void press() { controller->press(); }

    //! Above all pages, which the back key must not reach under the dark; it leaves the tutorial.
    int backOrder() const override { return -100; }
    bool TryHandleHardwareBack() override;

    bool isLastStep() const;
    const TutorialState& currentState() const { return state; }

signals:
    void stepChanged();

protected:
    void onCreated() override;
    void onFrame() override;
    void onDestroyed() override;

private slots:
    void OnClickTargetClicked() { controller->tapTarget(); }

private:
    TutorialView* view = nullptr;
    TutorialConfig config = TutorialConfig::shipped();
    TutorialState state;
    std::unique_ptr<TutorialController> controller;
    const TutorialStep* m_step = nullptr; //!< only compared
};
