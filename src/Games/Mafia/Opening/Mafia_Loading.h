#pragma once

#include "Games/Kit/GameLoading.h"

//! Covers the table until the roles are there, and the bar is full. Then they are shown, unless the game runs
//! already: for those who come late, or back.
class Mafia_Loading : public GameLoading {
    Q_OBJECT
    QML_NAMED_ELEMENT(MafiaLoading)

public:
    explicit Mafia_Loading(QObject* parent = nullptr);

    void GetIsPlayerFirstDataReceived(bool received) { IsPlayerFirstDataReceived |= received; }
    //! Goes on with the voice of the waiting room, or begins it.
    void JoinToVoiceRoom();

protected:
    void onStarted() override;
    bool isReady() const override;
    void onLoaded() override { MoveToSetCardPanel(); }

private:
    void MoveToSetCardPanel();

    bool IsPlayerFirstDataReceived = false;
};
