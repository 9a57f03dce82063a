/*
 * Lets the user pick a bid by moving a row of cells in a Flickable. Its contentX is the shared
 * position: divided by normalWidth it gives the index in the middle, which decides selection, font
 * and alpha. Each frame the widths approach their targets, and a row that is neither held nor fast
 * is pulled to the nearest cell, whose value goes to bidManager. That pointer must be set before
 * the row first settles.
 */
#include "Games/Shelem/Bidding/ShelemUIBidScroller.h"

#include "Games/Shelem/Bidding/ShelemUIBidManager.h"
#include "Host/Frame/FrameLoop.h"

#include <algorithm>
#include <cmath>

void ShelemUIBidScroller::onCreated() {
    for (int i = 0; i < cellCount; ++i)
        cells.push_back(new ShelemUIBidCell(i, firstBid + i * step, normalWidth, this));
    emit changed();
    // Connected by name, because scrollRect is typed as a plain QQuickItem, which has no contentX
    // signal in C++.
    connect(scrollRect, SIGNAL(contentXChanged()), this, SLOT(Refresh()));
    connect(scrollRect, SIGNAL(draggingChanged()), this, SLOT(onDragged()));
}

void ShelemUIBidScroller::onShown() {
    Refresh();
    // Refresh has to run first, as _selectedIndex starts at -1. The chosen cell gets its full
    // width at once, without the animation.
    cells[size_t(_selectedIndex)]->width = selectedWidth;
    UpdateFontsAndColor();
}

void ShelemUIBidScroller::onFrame() {
    const double seconds = host::FrameLoop::instance()->clock().unscaledDeltaTime();
    AnimateWidths(seconds);
    SnapIfIdle(seconds);
    m_lastPosition = position();
}

double ShelemUIBidScroller::margin() const {
    return scrollRect ? std::nearbyint((scrollRect->width() - selectedWidth) / 2) : 0;
}

double ShelemUIBidScroller::rowWidth() const {
    // With the defaults such a row can scroll by 79 * 20 = 1580, which is the position of the last
    // index, 20.
    return scrollRect ? scrollRect->width() + normalWidth * (cellCount - 1) : 0;
}

double ShelemUIBidScroller::position() const { return scrollRect->property("contentX").toDouble(); }

void ShelemUIBidScroller::setPosition(double position) { scrollRect->setProperty("contentX", position); }

int ShelemUIBidScroller::nearest() const {
    return std::clamp(int(std::nearbyint(CurrentP())), 0, int(cells.size()) - 1);
}

void ShelemUIBidScroller::Refresh() {
    UpdateFontsAndColor();
    const int before = std::exchange(_selectedIndex, nearest());
    if (_selectedIndex != before) emit OnBidSelected(cells[size_t(_selectedIndex)]->Value);
}

void ShelemUIBidScroller::UpdateFontsAndColor() {
    for (ShelemUIBidCell* cell : cells) {
        // Cells fontRange or more places away look smallest. At 1.75 places, far and near are both
        // 0.5, so the font is 46 before the chosen share is mixed in.
        const double far = std::min(std::abs(cell->Index - CurrentP()) / fontRange, 1.);
        const double near = fontCurve.valueForProgress(1 - far);
        cell->chosen = std::clamp((cell->width - normalWidth) / (selectedWidth - normalWidth), 0., 1.);
        cell->fontSize = std::lerp(std::lerp(minFont, maxFont, near), selectedFont, cell->chosen);
        cell->alpha = std::lerp(std::lerp(minAlpha, maxAlpha, near), selectedAlpha, cell->chosen) / 255;
        emit cell->changed();
    }
}

void ShelemUIBidScroller::AnimateWidths(double seconds) {
    // With the defaults this is 96 / 0.1 = 960 a second, or 16 in a frame of 1/60 second.
    const double way = (selectedWidth - normalWidth) / widthChangeTime * seconds;
    bool isChanged = false;
    for (ShelemUIBidCell* cell : cells) {
        const double target = cell->Index == _selectedIndex ? selectedWidth : normalWidth;
        if (cell->width == target) continue;
        // The clamp makes the last step end exactly on the target, so the comparison above can
        // stop the animation.
        cell->width += std::clamp(target - cell->width, -way, way);
        isChanged = true;
    }
    if (isChanged) UpdateFontsAndColor();
}

void ShelemUIBidScroller::SnapIfIdle(double seconds) {
    if (_dragging || seconds <= 0) return;
    const bool isFlung = scrollRect->property("flicking").toBool();
    // A fling is left alone while it is faster than snapVelocity; below that the spring takes
    // over.
    if (isFlung && std::abs(position() - m_lastPosition) / seconds > snapVelocity) return;
    const double target = nearest() * normalWidth;
    double offset = position() - target;
    // Less than 0.1 away counts as at rest. The value is then offered once more if a drag came
    // before, and otherwise nothing happens.
    if (std::abs(offset) >= 0.1) {
        if (isFlung) QMetaObject::invokeMethod(scrollRect, "cancelFlick");
        // A critically damped spring
        const double omega = 2 / snapTime;
        const double pull = (_snapVel + omega * offset) * seconds;
        const double fade = std::exp(-omega * seconds);
        _snapVel = (_snapVel - omega * pull) * fade;
        offset = (offset + pull) * fade;
        setPosition(target + offset);
    } else if (!m_isChanged) {
        return;
    }
    m_isChanged = false;
    bidManager->SetRaiseButtonActivity(true, cells[size_t(_selectedIndex)]->Value);
}

void ShelemUIBidScroller::onDragged() {
    _dragging = scrollRect->property("dragging").toBool();
    // Speed left from an earlier snap must not carry into the next one.
    _snapVel = 0;
    if (!_dragging) return;
    m_isChanged = true;
    bidManager->SetRaiseButtonActivity(false);
}

void ShelemUIBidScroller::SelectBid(int bid) {
    // A bid between two cells takes the lower: 118 gives 18 / 5 = 3, the cell of 115. Bids outside
    // the row take its first or last cell.
    const int index = std::clamp((bid - firstBid) / step, 0, int(cells.size()) - 1);
    // A running fling would otherwise move the row away from the new position.
    QMetaObject::invokeMethod(scrollRect, "cancelFlick");
    _snapVel = 0;
    setPosition(index * normalWidth);
    Refresh();
}
