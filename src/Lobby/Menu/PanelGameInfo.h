#pragma once

#include "Core/Records/Game.h"
#include "UI/Panels/PanelBase.h"

#include <QVariantMap>

//! The sheet about one game, over the main menu: the user's statistics and the ways into a match.
class PanelGameInfo : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString title READ title NOTIFY filled)
    Q_PROPERTY(QString icon READ icon NOTIFY filled) //!< the server's path, as is the next
    Q_PROPERTY(QString banner READ banner NOTIFY filled)
    Q_PROPERTY(bool hasLottery READ hasLottery NOTIFY filled)
    Q_PROPERTY(bool canPlayOnline READ canPlayOnline NOTIFY filled)
    Q_PROPERTY(bool canPlayOffline READ canPlayOffline NOTIFY filled)
    //! Plain numbers; empty for a game that costs nothing.
    Q_PROPERTY(QString onlineCost READ onlineCost NOTIFY filled)
    Q_PROPERTY(QString offlineCost READ offlineCost NOTIFY filled)
    Q_PROPERTY(QString lotteryCost READ lotteryCost NOTIFY filled)
    //! `wins`, `played`, `score`, `rank` and `level`; "--" where nothing is known.
    Q_PROPERTY(QVariantMap statistics READ statistics NOTIFY filled)
    Q_PROPERTY(bool isOpen READ isOpen NOTIFY openChanged)
    Q_PROPERTY(double sheetHeight READ sheetHeight NOTIFY openChanged)
    Q_PROPERTY(bool isGuiding READ isGuiding NOTIFY guidingChanged)
    // Heights of the sheet
    Q_PROPERTY(double closeHeightGameInfoFramePanel MEMBER closeHeightGameInfoFramePanel NOTIFY openChanged)
    Q_PROPERTY(double closeHeightGameInfoFramePanelWithLottery MEMBER closeHeightGameInfoFramePanelWithLottery
                   NOTIFY openChanged)
    Q_PROPERTY(double statisticsHeight MEMBER statisticsHeight NOTIFY openChanged)

public:
    using PanelBase::PanelBase;

    void SetData(const GameListForShow& entry);
    //! Says so when the server has told no room settings for the game: there is nothing to play with.
    static bool checkDefaults(const Game& game);
    //! Asks for a quick match and shows its panel. False when that cannot be.
    static bool startQuickMatch(const std::shared_ptr<Game>& game, bool forLottery);

    Q_INVOKABLE void OnlineButtonClick();
    Q_INVOKABLE void OfflineButtonClick();
    Q_INVOKABLE void playLottoryButtonClick();
    Q_INVOKABLE void showLottoryPanelButtonClick();
    Q_INVOKABLE void HelpButtonClick();
    Q_INVOKABLE void ShowStatsButtonClick();
    Q_INVOKABLE void CloseButtonClick();
    //! Points out the help button, and remembers that this game's was pointed out.
    Q_INVOKABLE void ShowGuiderPanel();
    Q_INVOKABLE void UserGuiderPanelCloseButtonClick() { setGuiding(false); }

    bool AllowHardwareBack() const override { return true; }
    bool TryHandleHardwareBack() override;

    QString title() const;
    QString icon() const { return gameListForShow.Icon; }
    QString banner() const { return gameListForShow.Banner; }
    bool hasLottery() const { return thisGameHaveLottery; }
    bool canPlayOnline() const { return m_canPlayOnline; }
    bool canPlayOffline() const { return m_canPlayOffline; }
    QString onlineCost() const { return m_onlineCost; }
    QString offlineCost() const { return m_offlineCost; }
    QString lotteryCost() const { return m_lotteryCost; }
    QVariantMap statistics() const { return m_statistics; }
    bool isOpen() const { return m_isOpen; }
    double sheetHeight() const;
    bool isGuiding() const { return m_isGuiding; }

    double closeHeightGameInfoFramePanel = 571;
    double closeHeightGameInfoFramePanelWithLottery = 721;
    double statisticsHeight = 740; //!< by which the sheet grows when it is opened

signals:
    void filled();
    void openChanged();
    void guidingChanged();

protected:
    void onCreated() override;
    void onHidden() override { setGuiding(false); }

private:
    void tell(const char* name) const;
    void readStatistics();
    void setGuiding(bool guiding);

    GameListForShow gameListForShow;
    bool thisGameHaveLottery = false;
    bool m_canPlayOnline = false, m_canPlayOffline = false;
    QString m_onlineCost, m_offlineCost, m_lotteryCost;
    QVariantMap m_statistics;
    bool m_isOpen = false, m_isGuiding = false;
};
