#pragma once

#include "Games/Kit/TableWidget.h"

#include <QCoro/QCoroTask>

//! Covers a game's table while it settles: the game's icon and a bar that fills in steps. What follows is the
//! game's own, in `onLoaded`.
class GameLoading : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("each game has its own")
    //! A file with the icon; empty until it is there.
    Q_PROPERTY(QString icon MEMBER m_icon NOTIFY changed)
    Q_PROPERTY(double value MEMBER m_value NOTIFY changed)
    Q_PROPERTY(double maximum MEMBER maximum NOTIFY changed)
    //! The bar was full: those who play online can talk.
    Q_PROPERTY(bool chatShown MEMBER m_chatShown NOTIFY changed)
    Q_PROPERTY(double stepSize MEMBER stepSize)
    Q_PROPERTY(double stepTime MEMBER stepTime)

public:
    using TableWidget::TableWidget;

    double maximum = 10;
    double stepSize = 1;
    double stepTime = 0.3;  //!< in seconds
    bool endsFirst = false; //!< its end is reported before the start of what follows

protected:
    //! With a full bar it waits for this.
    virtual bool isReady() const { return true; }
    //! The bar is full. The panel hides afterwards.
    virtual void onLoaded() {}
    //! Fills the bar; games whose loading has steps of its own replace it.
    virtual host::Routine load();
    void onStarted() override;

    double m_value = 0;

private:
    QCoro::Task<> GetGameIcon();

    QString m_icon;
    bool m_chatShown = false;
};
