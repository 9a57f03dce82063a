#pragma once

#include "Core/Records/Game.h"
#include "Host/Scene/SceneComponent.h"

//! A game's own page: rooms, running games, help and shop, under the user's progress in it.
class PanelGameRoom : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString name READ name NOTIFY changed)
    Q_PROPERTY(QString icon READ icon NOTIFY changed) //!< empty for the default one
    Q_PROPERTY(QString win READ win NOTIFY changed)
    Q_PROPERTY(QString played READ played NOTIFY changed)
    Q_PROPERTY(QString level READ level NOTIFY changed)
    //! -1 while all are hidden.
    Q_PROPERTY(int page READ page NOTIFY pageChanged)

public:
    enum Page { Rooms, RunningGames, Help, Shop };
    Q_ENUM(Page)

    using SceneComponent::SceneComponent;

    Q_INVOKABLE void HideAll() { show(-1); }
    Q_INVOKABLE void ShowRooms() { show(Rooms); }
    Q_INVOKABLE void ShowRunningGame() { show(RunningGames); }
    Q_INVOKABLE void ShowHelp() { show(Help); }
    Q_INVOKABLE void ShowShpo() { show(Shop); }
    //! Goes to the page itself. False when there is none.
    Q_INVOKABLE bool OpenPage();

    QString name() const;
    QString icon() const;
    QString win() const;
    QString played() const;
    QString level() const;
    int page() const { return m_page; }

    UserGameLevel gameLevel;

signals:
    void changed();
    void pageChanged();

protected:
    void onShown() override;

private:
    void show(int page);

    std::shared_ptr<Game> m_game; //!< becomes the user's choice only when one of its pages is opened
    int m_page = Rooms;
};
