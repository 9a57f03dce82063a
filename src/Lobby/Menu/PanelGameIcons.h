#pragma once

#include "Host/Scene/SceneComponent.h"
#include "Lobby/Menu/GameList.h"
#include "UI/Pages/Neighbours.h"

#include <QCoro/QCoroTask>

//! The games page of the main menu: one icon a game. The catalogue is read anew each time the page is shown.
class PanelGameIcons : public host::SceneComponent, public GameMenuHooks {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(GameList* games READ games CONSTANT)

public:
    using SceneComponent::SceneComponent;

    QCoro::Task<> LoadGame();
    void CreateOnlineGameIcon(const List<std::shared_ptr<Game>>& serverGames);
    //! Opens the information about the game.
    Q_INVOKABLE void ButtonClick(int index);
    //! To the rooms, by way of the choice of a game.
    Q_INVOKABLE void RoomsButtonClick();

    bool hasOnlineGame(int id) const override { return onlineGame(id) != nullptr; }
    bool ShowGameInfo(int id) override;
    void QuickMatchForLottery(int id) override;

    GameList* games() { return &m_games; }
    const QList<GameListForShow>& gameListForShow() const { return m_games.entries(); }

protected:
    void onShown() override;

private:
    std::shared_ptr<Game> onlineGame(int id) const;

    GameList m_games;
};
