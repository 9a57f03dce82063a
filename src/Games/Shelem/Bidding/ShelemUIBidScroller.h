#pragma once

#include "Games/Kit/TableWidget.h"

#include <QEasingCurve>
#include <QPointer>
#include <QQuickItem>

class ShelemUIBidManager;

//! One value of the bid picker, as it looks now.
class ShelemUIBidCell : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("made by the picker")
    Q_PROPERTY(int value MEMBER Value CONSTANT)
    Q_PROPERTY(double width MEMBER width NOTIFY changed)
    Q_PROPERTY(double fontSize MEMBER fontSize NOTIFY changed)
    Q_PROPERTY(double alpha MEMBER alpha NOTIFY changed)
    //! From 0 to 1 for the chosen one.
    Q_PROPERTY(double chosen MEMBER chosen NOTIFY changed)

public:
    ShelemUIBidCell(int index, int value, double width, QObject* parent)
        : QObject(parent), Index(index), Value(value), width(width) {}

    const int Index, Value;
    double width, fontSize = 0, alpha = 0, chosen = 0;

signals:
    void changed();
};

//! A row of bids that is dragged or flung until one of them rests in the middle. Values grow towards the
//! middle.
class ShelemUIBidScroller : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QList<QObject*> cells READ cellList NOTIFY changed)
    //! Left and right of the row, and its width, so that every value can reach the middle.
    Q_PROPERTY(double margin READ margin NOTIFY changed)
    Q_PROPERTY(double rowWidth READ rowWidth NOTIFY changed)
    //! The Flickable that shows the row.
    Q_PROPERTY(QQuickItem* scrollRect MEMBER scrollRect)
    Q_PROPERTY(int firstBid MEMBER firstBid)
    Q_PROPERTY(int step MEMBER step)
    Q_PROPERTY(int cellCount MEMBER cellCount)
    Q_PROPERTY(double normalWidth MEMBER normalWidth)
    Q_PROPERTY(double selectedWidth MEMBER selectedWidth)
    Q_PROPERTY(double minFont MEMBER minFont)
    Q_PROPERTY(double maxFont MEMBER maxFont)
    Q_PROPERTY(double selectedFont MEMBER selectedFont)

public:
    using TableWidget::TableWidget;

    void SelectBid(int bid);

    int firstBid = 100, step = 5, cellCount = 21;
    double normalWidth = 79, selectedWidth = 175, widthChangeTime = 0.1;
    double minFont = 22, maxFont = 70, selectedFont = 100, fontRange = 3.5;
    QEasingCurve fontCurve = QEasingCurve::InOutQuad;
    double minAlpha = 190, maxAlpha = 240, selectedAlpha = 255;
    double snapVelocity = 150, snapTime = 0.08;
    ShelemUIBidManager* bidManager = nullptr;

signals:
    void OnBidSelected(int value);

protected:
    void onCreated() override;
    void onShown() override;
    void onFrame() override;

private slots:
    void onDragged();
    void Refresh();

private:
    QList<QObject*> cellList() const { return {cells.begin(), cells.end()}; }
    double margin() const;
    double rowWidth() const;
    double position() const;
    void setPosition(double position);
    //! The index in the middle, with its fraction.
    double CurrentP() const { return position() / normalWidth; }
    int nearest() const;
    void UpdateFontsAndColor();
    void AnimateWidths(double seconds);
    void SnapIfIdle(double seconds);

    QPointer<QQuickItem> scrollRect;
    std::vector<ShelemUIBidCell*> cells;
    int _selectedIndex = -1;
    bool _dragging = false;
    bool m_isChanged = false; //!< dragged, and not offered yet
    double _snapVel = 0, m_lastPosition = 0;
};
