#pragma once

#include "Games/Kit/GameLoading.h"
#include "Host/Motion/Tween.h"

//! Covers the table while the cards are made and the server deals.
class ShelemUILoading : public GameLoading {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit ShelemUILoading(QObject* parent = nullptr) : GameLoading(parent) { maximum = 100; }

    //! The server has started the game.
    void EndLoading(int turn);

protected:
    host::Routine load() override;

private:
    bool LoadCards();
    //! The bar rises by so much.
    host::Tween rise(double by, double seconds);
};
