#pragma once

#include "UI/Currency/CurrencyAnimationManager.h"

//! Plays currency flights from the keyboard: Space the configured one, C coins, D diamonds, T tickets, R any,
//! Y to a target of its own. `play` does the same for touches.
class CurrencyAnimationTest : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(CurrencyTypes::CurrencyType testCurrencyType MEMBER testCurrencyType)
    Q_PROPERTY(int testIconCount MEMBER testIconCount)
    Q_PROPERTY(int testTotalAmount MEMBER testTotalAmount)
    Q_PROPERTY(int currentPlayerCurrency MEMBER currentPlayerCurrency)
    Q_PROPERTY(bool useWorldPosition MEMBER useWorldPosition)
    Q_PROPERTY(QPointF worldSpawnPosition MEMBER worldSpawnPosition)
    Q_PROPERTY(QQuickItem* uiSpawnSource MEMBER uiSpawnSource)
    Q_PROPERTY(QQuickItem* customTargetUI MEMBER customTargetUI)
    Q_PROPERTY(QQuickItem* customTarget MEMBER customTarget)

public:
    using SceneComponent::SceneComponent;

    //! " ", "C", "D", "T", "R" or "Y".
    Q_INVOKABLE void play(const QString& key);

    CurrencyType testCurrencyType = CurrencyType::Coin;
    int testIconCount = 10;
    int testTotalAmount = 500;
    int currentPlayerCurrency = 1000;
    bool useWorldPosition = true;
    QPointF worldSpawnPosition;
    QQuickItem* uiSpawnSource = nullptr;
    QQuickItem* customTargetUI = nullptr;
    QQuickItem* customTarget = nullptr;

protected:
    void onFrame() override;

private:
    void playConfigured();
    void playFrom(QPointF point, CurrencyType type, int icons, int amount);
    void playToCustom();
    OwnedCallback completion(int amount);
};
