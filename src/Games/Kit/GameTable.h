#pragma once

#include "Core/Records/Room.h"
#include "Games/Kit/TableSounds.h"
#include "Games/Kit/TableWidget.h"

//! Base of the component that runs a game's table. It reads the room that the scene was loaded for: who plays
//! on which chair, whether online, and whether the user plays or watches. A table that cannot be set up says
//! so and leads back to the lobby.
class GameTable : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("each game has its own")
    //! The server decides, not the device.
    Q_PROPERTY(bool isOnline READ isOnline NOTIFY seated)
    //! The user watches.
    Q_PROPERTY(bool isViewer READ isViewer NOTIFY seated)
    Q_PROPERTY(int seatCount READ seatCount NOTIFY seated)
    //! The game is there to be looked at. Tables that are always there don't use it.
    Q_PROPERTY(bool gameShown MEMBER gameShown NOTIFY changed)

public:
    using TableWidget::TableWidget;
    int executionOrder() const override { return -100; }

    bool isOnline() const { return m_isOnline; }
    bool isViewer() const { return m_isViewer; }
    const std::shared_ptr<Room>& room() const { return m_room; }
    //! The user's own place in the room.
    const std::shared_ptr<Present>& ownPresent() const { return m_own; }
    //! -1 for a viewer.
    int ownChair() const { return m_isViewer ? -1 : m_ownSeat; }

    // Seats are numbered from 0 without gaps, in the order of play; online that is the chairs' order.
    int seatCount() const { return int(m_players.size()); }
    std::shared_ptr<Present> presentOn(int seat) const {
        return isSeat(seat) ? m_players[size_t(seat)] : nullptr;
    }
    Q_INVOKABLE std::shared_ptr<User> userOn(int seat) const;
    //! The user at a place on the screen. Views name `seatCount` too, to ask again once it is known.
    Q_INVOKABLE std::shared_ptr<User> userAt(int place, int /*seatCount*/) const {
        return userOn(seatAt(place));
    }
    bool isSeat(int seat) const { return seat >= 0 && seat < seatCount(); }
    //! The seat of a chair of the room, -1 when nobody plays there.
    int seatOfChair(int chair) const;
    //! Who begins, by the room; seat 0 when it does not say.
    int starterSeat() const;
    //! Where a seat is on the screen: 0 is the lower end, where the user sits; play goes on to the right.
    Q_INVOKABLE int placeOf(int seat) const;
    Q_INVOKABLE int seatAt(int place) const;

    void ShowGame() { set(gameShown, true); }

    void PlaySound(const host::AudioClipPtr& clip, double pitchVariation = 0.1);
    void PlayMusic(const host::AudioClipPtr& clip);

    //! The way out after the end: tells the server, and leads back to the lobby.
    Q_INVOKABLE void LeaveRoom();
    //! Says that the table cannot be played at, and leads back to the lobby.
    void giveUp(const QString& why = QStringLiteral("the scene is incomplete"));

    bool gameShown = false;
    //! It is known who begins.
    const host::AudioClipPtr player_Starter = TableSounds::clip(QStringLiteral("games/Starter"));

signals:
    //! Who sits where is known. Apart from `changed`: portraits load whenever their user is set.
    void seated();

protected:
    //! To be called first. False after `giveUp`: without a room, without the user in it, or with fewer
    //! players than that. More than `most` are left out.
    bool takeSeats(int fewest, int most);
    //! Who plays, in the order of play. Online those on a seat, by chair; offline the user, then the others
    //! as the room lists them.
    virtual std::vector<std::shared_ptr<Present>> playersOf(const Room& room) const;

private:
    TableSounds& sounds();

    std::shared_ptr<Room> m_room;
    std::shared_ptr<Present> m_own;
    std::vector<std::shared_ptr<Present>> m_players;
    TableSounds* m_sounds = nullptr;
    int m_ownSeat = 0; //!< whose side of the table is shown
    bool m_isOnline = false, m_isViewer = false;
};
