#pragma once

#include "GameLogic/Mafia/MafiaTypes.h"
#include "Games/Kit/TableWidget.h"

class MafiaUIPlayer;

//! The night on a seat: who sleeps, what was done to whom, and the buttons that confirm or take back the
//! user's own choice. Choices only go out; the look changes with the server's answer.
class MafiaUIGetPlayerEffect : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! -2 nothing, -1 asleep, else a NightEffect.
    Q_PROPERTY(int effect MEMBER _nightEffectValue NOTIFY changed)
    Q_PROPERTY(bool canConfirm MEMBER Done NOTIFY changed)
    Q_PROPERTY(bool canCancel MEMBER Cancel NOTIFY changed)

public:
    enum class GetPlayerEffectModes { ReadyForSelect = 0, SelectedWithDone = 1, SelectedWithCancel = 2 };
    using NightEffect = gamelogic::NightEffect;

    using TableWidget::TableWidget;

    void RefreshState(GetPlayerEffectModes mode, NightEffect effect, bool isOwnerRole);
    void Reset() { RefreshState(GetPlayerEffectModes::ReadyForSelect, NightEffect::None, false); }
    void SetUIEffect(NightEffect effect);
    void SetUIEffectSleep() { PlayAnimation(Asleep); }
    void PlayAnimation(int value);
    void StopNightEffect() { set(_nightEffectValue, Stopped); }
    bool canConfirm() const { return Done; }
    bool canCancel() const { return Cancel; }

    //! A tap on the seat by night.
    Q_INVOKABLE void ClickProfile();
    Q_INVOKABLE void SendTarget();
    Q_INVOKABLE void CancelTarget();

    static constexpr int Stopped = -2, Asleep = -1;

    bool IsSelected = false; //!< the user's choice of this seat stands
    GetPlayerEffectModes Mode = GetPlayerEffectModes::ReadyForSelect;
    MafiaUIPlayer* MyPlayer = nullptr;

protected:
    void onCreated() override;

private:
    int _nightEffectValue = Stopped;
    bool Done = false, Cancel = false;
};

//! Ends the night on all seats.
class MafiaUIProfilesNightStateManageMent : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    void ResetNightState();
};
