#pragma once

#include "Core/Records/Game.h"
#include "Host/Scene/SceneComponent.h"

#include <QCoro/QCoroTask>
#include <QVariantList>

//! The simple way to choose a game: the catalogue's online and offline records in two lists that fold.
class PanelGameChoice : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! Cards with `name`, `icon` (the server's path), `played`, `won`, `level` and `locked`.
    Q_PROPERTY(QVariantList onlineGames READ onlineGames NOTIFY changed)
    Q_PROPERTY(QVariantList offlineGames READ offlineGames NOTIFY changed)
    Q_PROPERTY(bool isOnlineFolded READ isOnlineFolded NOTIFY folded)
    Q_PROPERTY(bool isOfflineFolded READ isOfflineFolded NOTIFY folded)

public:
    using SceneComponent::SceneComponent;

    QCoro::Task<> LoadGame();
    Q_INVOKABLE void Collapse(bool online);
    //! Opens the room list of an online game, and the settings of a match with bots for the others.
    Q_INVOKABLE void Click(bool online, int index);
    Q_INVOKABLE void QuickMatchButtonClick(bool online, int index);

    QVariantList onlineGames() const { return cards(m_online); }
    QVariantList offlineGames() const { return cards(m_offline); }
    bool isOnlineFolded() const { return m_isOnlineFolded; }
    bool isOfflineFolded() const { return m_isOfflineFolded; }

signals:
    void changed();
    void folded();
    //! A page of the lobby has been opened.
    void movedOn();

protected:
    void onCreated() override;
    void onShown() override;

private:
    using Games = QList<std::shared_ptr<Game>>;
    static QVariantList cards(const Games& games);
    std::shared_ptr<Game> gameAt(bool online, int index) const;
    void playWithBots(const std::shared_ptr<Game>& game);

    Games m_online, m_offline;
    bool m_isOnlineFolded = false, m_isOfflineFolded = false;
};
