#pragma once

#include "Games/Kit/TableWidget.h"
#include "UI/Panels/PanelBase.h"

#include <functional>

//! The menu of every table: report a fault, music and sounds, version, and the way out.
class MenuInGamePanel : public TableWidget, public IHardwareBackHandler {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool open READ isOpen NOTIFY changed)
    //! There is a page to report faults on.
    Q_PROPERTY(bool canReport READ canReport NOTIFY changed)
    Q_PROPERTY(QString version READ version CONSTANT)
    Q_PROPERTY(bool musicOn MEMBER m_musicOn NOTIFY changed)
    Q_PROPERTY(bool soundOn MEMBER m_soundOn NOTIFY changed)

public:
    using TableWidget::TableWidget;

    Q_INVOKABLE void OpenMenuPanelButtonClick() { set(menuInGamePanel, true); }
    Q_INVOKABLE void CloseMenuPanelButtonClick() { set(menuInGamePanel, false); }
    Q_INVOKABLE void ReportBugButtonClick();
    Q_INVOKABLE void MusicOffButtonClick() { setMusic(false); }
    Q_INVOKABLE void MusicOnButtonClick() { setMusic(true); }
    Q_INVOKABLE void SoundOffButtonClick() { setSound(false); }
    Q_INVOKABLE void SoundOnButtonClick() { setSound(true); }
    //! Asks first: leaving counts as giving up.
    Q_INVOKABLE void ExitButtonClick();

    void ExitPanelYesButtonClick();
    void ExitPanelNoButtonClick() { CloseMenuPanelButtonClick(); }
    void ExitPanelBackgroundButtonClick() { ExitPanelNoButtonClick(); }
    //! Runs first when the user leaves.
    void SetCallbackExitPanelYesButtonClick(std::function<void()> callback) {
        exitPanelYesButtonClickCallback = std::move(callback);
    }
    void UpdateMenuUi();

    //! The back key opens the way out rather than leaving a game by accident. Open, the menu lies above the
    //! table's own panels.
    int backOrder() const override { return menuInGamePanel ? 80 : 100; }
    bool TryHandleHardwareBack() override;
    static QString version();

protected:
    void onCreated() override;
    void onShown() override;

private:
    bool isOpen() const { return menuInGamePanel; }
    static bool canReport();
    void setMusic(bool on);
    void setSound(bool on);
    //! Keeps the switches with the account.
    static void storeSwitches();

    std::function<void()> exitPanelYesButtonClickCallback;
    bool menuInGamePanel = false;
    bool m_musicOn = true, m_soundOn = true;
};
