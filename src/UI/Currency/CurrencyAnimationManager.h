#pragma once

#include "Core/Records/RandomSource.h"
#include "Host/Audio/AudioClip.h"
#include "Host/Layout/ScreenCanvas.h"
#include "Host/Scene/Ref.h"
#include "UI/Currency/CurrencyAnimationConfig.h"
#include "UI/Currency/CurrencyIconPool.h"
#include "UI/Currency/CurrencyTargetUI.h"
#include "UI/Currency/CurrencyType.h"
#include "UI/OwnedCallback.h"

#include <QQmlListProperty>
#include <QUrl>

#include <memory>

//! How one currency looks and where it goes.
class CurrencyAnimationItem : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(CurrencyTypes::CurrencyType currencyType MEMBER currencyType)
    //! The icon's template, a scene object.
    Q_PROPERTY(QQmlComponent* iconTemplate MEMBER iconTemplate)
    //! The default counter; a target without a counter only jumps.
    Q_PROPERTY(CurrencyTargetUI* targetUIController READ controller WRITE setController)
    Q_PROPERTY(QQuickItem* targetUI READ target WRITE setTarget)
    Q_PROPERTY(QUrl collectSound MEMBER collectSound)

public:
    using QObject::QObject;

    CurrencyTargetUI* controller() const { return targetUIController; }
    void setController(CurrencyTargetUI* controller) { targetUIController = controller; }
    QQuickItem* target() const { return targetUI; }
    void setTarget(QQuickItem* target) { targetUI = target; }

    CurrencyType currencyType = CurrencyType::Coin;
    QQmlComponent* iconTemplate = nullptr;
    host::Ref<CurrencyTargetUI> targetUIController;
    QPointer<QQuickItem> targetUI;
    QUrl collectSound;
    host::AudioClipPtr collectClip; //!< read from `collectSound` with the first flight
};

//! Lets a handful of currency icons spring out of a place and fly to a counter, which counts up by each
//! one's share:
//!
//!     CurrencyAnimationManager::Instance()->PlayFromUiRectToDefaultCurrencyPos(
//!         CurrencyType::Coin, chest, 10, prize, walletBefore, {this, &Result::Next});
//!
//! Points are those of Qt Quick's scene, and an item stands for its middle. At most `maxIconCount` icons fly.
//! `currentPlayerValue` is what the counter shows before the first one lands. After every flight the wallet
//! is read again. A call that cannot fly logs an error and never calls back.
class CurrencyAnimationManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(CurrencyAnimationConfig* config MEMBER config)
    Q_PROPERTY(host::ScreenCanvas* mainCanvas MEMBER mainCanvas)
    Q_PROPERTY(QQmlListProperty<CurrencyAnimationItem> currencyItems READ itemList)

public:
    using SceneComponent::SceneComponent;
    //! Null while no scene has one.
    static CurrencyAnimationManager* Instance();

    //! For a page that covers the default counter of a currency: its own takes that one's place until it is
    //! uncovered.
    static void cover(CurrencyType type, CurrencyTargetUI* counter);
    static void uncover(const CurrencyTargetUI* counter);

    void PlayFromTransformToDefaultCurrencyPos(CurrencyType type, QPointF worldPos, int iconCount,
                                               qint64 totalAmount, qint64 currentPlayerValue = 0,
                                               OwnedCallback onComplete = {});
    void PlayFromTransformToTargetTransform(CurrencyType type, QQuickItem* source, QQuickItem* target,
                                            int iconCount, qint64 totalAmount, qint64 currentPlayerValue = 0,
                                            OwnedCallback onComplete = {});
    void PlayFromTransformToTargetRect(CurrencyType type, QPointF worldPos, QQuickItem* target, int iconCount,
                                       qint64 totalAmount, qint64 currentPlayerValue = 0,
                                       OwnedCallback onComplete = {});
    void PlayFromUiRectToDefaultCurrencyPos(CurrencyType type, QQuickItem* sourceUI, int iconCount,
                                            qint64 totalAmount, qint64 currentPlayerValue = 0,
                                            OwnedCallback onComplete = {});
    void PlayFromUiRectToTargetTransform(CurrencyType type, QQuickItem* sourceUI, QQuickItem* target,
                                         int iconCount, qint64 totalAmount, qint64 currentPlayerValue = 0,
                                         OwnedCallback onComplete = {});
    void PlayFromUiRectToTargetRect(CurrencyType type, QQuickItem* sourceUI, QQuickItem* target,
                                    int iconCount, qint64 totalAmount, qint64 currentPlayerValue = 0,
                                    OwnedCallback onComplete = {});

    QQmlListProperty<CurrencyAnimationItem> itemList() { return {this, &currencyItems}; }
    CurrencyAnimationConfig* config = nullptr;
    host::ScreenCanvas* mainCanvas = nullptr;
    QList<CurrencyAnimationItem*> currencyItems;
    //! Where icons without any target go: from the canvas's middle, y upwards.
    QPointF defaultTargetPosition{0, 500};
    int maxIconCount = 20;
    RandomSource* random = nullptr; //!< the system's unless a test sets its own

protected:
    void onCreated() override;

private:
    struct Flight;
    host::Routine prewarm();
    void PlayInternal(CurrencyType type, QPointF start, QQuickItem* target, int iconCount, qint64 totalAmount,
                      qint64 currentPlayerValue, OwnedCallback onComplete);
    void AnimateSingleIcon(const std::shared_ptr<Flight>& flight, qint64 amount);
    void land(const Flight& flight, qint64 amount);
    void iconDone(const std::shared_ptr<Flight>& flight);
    void end(const OwnedCallback& onComplete);
    const CurrencyAnimationConfig& settings() const;

    host::Ref<CurrencyIconPool> m_pool;
    QHash<CurrencyType, CurrencyAnimationItem*> m_items;
    qint64 m_lastLanding = -1; //!< its frame
};
