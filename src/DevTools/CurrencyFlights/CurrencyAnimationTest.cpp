/*
 * Starts currency flights at the press of a key, for trying them out by hand. onFrame() hands each
 * key that went down to play(), which chooses the start, kind and amount, and passes them to the
 * manager directly or through a helper. Every flight takes along the current balance and a
 * callback from completion(), which adds the amount to that balance when it is called.
 */
#include "DevTools/CurrencyFlights/CurrencyAnimationTest.h"

#include "Host/Input/Input.h"
#include "Host/Random/SystemRandom.h"
#include "Logging/VelkLog.h"

#include <QQuickWindow>

void CurrencyAnimationTest::onFrame() {
    const host::Input* input = host::Input::instance();
    if (!input) return;
    // Each key is looked at on its own, so two that go down in the same frame start two flights.
    for (const char key : {' ', 'C', 'D', 'T', 'R', 'Y'}) // Qt's keys are the letters' codes
        if (input->wentDown(key)) play(QString(QLatin1Char(key)));
}

void CurrencyAnimationTest::play(const QString& key) {
    // Checked here once for all keys; the methods below use the manager without asking again.
    if (!CurrencyAnimationManager::Instance()) {
        VelkLog::Error("CurrencyAnimationManager not found!");
        return;
    }
    const QPointF pointer = host::Input::instance()->pointer();
    if (key == " ") playConfigured();
    if (key == "C") playFrom(pointer, CurrencyType::Coin, 15, 750);
    if (key == "D") playFrom(pointer, CurrencyType::Diamond, 8, 400);
    if (key == "T") playFrom(pointer, CurrencyType::Ticket, 8, 400);
    if (key == "Y") playToCustom();
    // What follows is for R alone: kind, icons, amount and place are all drawn by chance.
    if (key != "R") return;
    RandomSource& chance = host::systemRandom();
    const auto type = CurrencyType(chance.range(CurrencyType::Coin, CurrencyType::Star + 1));
    const int icons = chance.range(5, 20), amount = chance.range(100, 1000);
    // The two drawn numbers are shares of the window's size: 0.25 and 0.5 in a window of 800 by
    // 600 give the point (200, 300).
    const QSizeF screen = object()->window() ? object()->window()->size() : QSizeF();
    playFrom({chance.unit() * screen.width(), chance.unit() * screen.height()}, type, icons, amount);
    VelkLog::Log(QString("Random test: %1, %2 icons, %3 amount")
                     .arg(CurrencyTypes::name(type))
                     .arg(icons)
                     .arg(amount));
}

void CurrencyAnimationTest::playConfigured() {
    auto* flights = CurrencyAnimationManager::Instance();
    // The fixed position goes before the source item when both are set. With neither, the method
    // returns early, so that the log does not tell of a start that never was.
    if (useWorldPosition) {
        playFrom(worldSpawnPosition, testCurrencyType, testIconCount, testTotalAmount);
    } else if (uiSpawnSource) {
        flights->PlayFromUiRectToDefaultCurrencyPos(testCurrencyType, uiSpawnSource, testIconCount,
                                                    testTotalAmount, currentPlayerCurrency,
                                                    completion(testTotalAmount));
    } else {
        VelkLog::Error("UI Spawn Source not assigned!");
        return;
    }
    VelkLog::Log(QString("Started %1 animation: %2 icons, %3 total amount")
                     .arg(CurrencyTypes::name(testCurrencyType))
                     .arg(testIconCount)
                     .arg(testTotalAmount));
}

// The same amount goes to the flight and to its callback, so the balance grows by what was shown.
// The manager takes the kind before the point, the other way round than here.
void CurrencyAnimationTest::playFrom(QPointF point, CurrencyType type, int icons, int amount) {
    CurrencyAnimationManager::Instance()->PlayFromTransformToDefaultCurrencyPos(
        type, point, icons, amount, currentPlayerCurrency, completion(amount));
}

void CurrencyAnimationTest::playToCustom() {
    auto* flights = CurrencyAnimationManager::Instance();
    // The middle of this item in scene coordinates: unscaled and unrotated, with 200 by 100 at
    // (50, 50), it gives (150, 100). Only a flight to customTargetUI starts there; one to
    // customTarget starts at the pointer, and is used only if the first is not set.
    const QPointF middle = object()->mapToScene({object()->width() / 2, object()->height() / 2});
    if (customTargetUI)
        flights->PlayFromTransformToTargetRect(testCurrencyType, middle, customTargetUI, testIconCount,
                                               testTotalAmount, currentPlayerCurrency,
                                               completion(testTotalAmount));
    else if (customTarget)
        flights->PlayFromTransformToTargetRect(testCurrencyType, host::Input::instance()->pointer(),
                                               customTarget, testIconCount, testTotalAmount,
                                               currentPlayerCurrency, completion(testTotalAmount));
    else
        VelkLog::Error("Assign customTarget or customTargetUI to test custom destination APIs.");
}

// The amount is copied at the start, so a later change of the settings does not touch a flight
// under way. The balance is read when the callback runs: flights of 750 and 400 started together
// at 0 both set out with 0, and bring it to 1150 once both callbacks have run.
OwnedCallback CurrencyAnimationTest::completion(int amount) {
    return {this, [this, amount] {
                VelkLog::Log("Animation completed!");
                currentPlayerCurrency += amount;
            }};
}
