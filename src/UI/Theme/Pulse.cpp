/*
 * Turns frame time into a stepped cosine wave between 0 and 1. The frame loop calls `onFrame`,
 * which passes the amount to `show`, and only a changed amount asks for a draw.
 */
#include "UI/Theme/Pulse.h"

#include "Host/Frame/CalmDraw.h"
#include "Host/Frame/FrameLoop.h"
#include "UI/Theme/Theme.h"

#include <algorithm>
#include <cmath>
#include <numbers>

Pulse::Pulse(QObject* parent) : QObject(parent), m_period(Theme::tokens().glowTime) {
    if (auto* loop = host::FrameLoop::instance())
        loop->addPhaseWork(host::FrameLoop::Phase::Tweens, this, [this] { onFrame(); });
}

void Pulse::setRunning(bool running) {
    if (running == m_isRunning) return;
    m_isRunning = running;
    m_elapsed = 0;
    show(0);
    emit runningChanged();
}

void Pulse::onFrame() {
    if (!m_isRunning || m_period <= 0) return;
    m_elapsed =
        std::fmod(m_elapsed + host::FrameLoop::instance()->clock().unscaledDeltaTime() * 1000, m_period);
    // A period of 1000 has 10 steps; at 250 ms it is in step 2, which gives (1 - cos 72°) / 2,
    // about 0.35.
    const double steps = std::clamp(std::round(m_period / 100.), 4., 20.);
    show((1 - std::cos(2 * std::numbers::pi * std::floor(m_elapsed * steps / m_period) / steps)) / 2);
}

void Pulse::show(double amount) {
    if (amount == m_amount) return;
    m_amount = amount;
    host::drawCalmly();
    emit amountChanged();
}
