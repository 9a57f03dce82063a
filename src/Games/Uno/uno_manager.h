#pragma once

#include "Games/Kit/ChosenRandom.h"
#include "Games/Kit/TurnTable.h"
#include "Games/Uno/Cards/uno_card.h"
#include "Host/Scene/Ref.h"

#include <memory>

class uno_factory;
class uno_network;
class uno_player;
class uno_startturn;
class uno_table;
class uno_victory;

namespace gamelogic {
class UnoLogic;
}

//! The UNO table: deals, and hands the turn from seat to seat.
//!
//! Online the server decides, through `network`; offline the rules model, `server`, with bots at the other
//! seats. Cards move one thing at a time: what follows a movement waits for its end.
class uno_manager : public TurnTable {
    Q_OBJECT
    QML_NAMED_ELEMENT(UnoManager)

public:
    explicit uno_manager(QObject* parent = nullptr);
    ~uno_manager() override;

    static host::Ref<uno_manager> head;

    int firstSeat() const override;
    void begin(int seat) override;

    //! Only the seats of those who play stay at the table.
    void SetPlayerNumbers();
    //! Deals, and begins the first turn.
    void GiveCards(int nubmer);
    //! Hands the turn to whom the server or the rules model says. Not after the end.
    void SetTurn();
    //! The playable cards of all seats lie where the deck was made; they stay their seats'.
    void ChangePlayersCardsToTablePosition();

    //! Shows a movement, which takes time, then does what follows from it. One that is still being shown ends
    //! at once.
    void Present(host::Routine show, std::function<void()> then);
    bool isBusy() const { return bool(m_then); }
    void Settle();

    uno_player* TurnedPlayer() const { return isSeat(Turn) ? players[size_t(Turn)] : nullptr; }
    //! By seat, counted on round the table.
    uno_player* PlayerAt(int seat) const;
    //! Null for a number that is no card, and before there is a deck.
    uno_card* CardAt(int number) const;
    //! The seat without cards; -1 while the game goes on.
    int FinishGame() const;

    std::vector<uno_player*> players; //!< by seat
    std::vector<uno_card*> cards;     //!< by number

    uno_network* network = nullptr;
    uno_startturn* startturn = nullptr;
    uno_factory* factory = nullptr;
    uno_table* table = nullptr;
    uno_victory* victory = nullptr;
    std::unique_ptr<gamelogic::UnoLogic> server; //!< offline only
    ChosenRandom random;                         //!< of that model

    //! Confirmed plays move their cards: not before all have been dealt.
    bool UpdateClientData = false;
    const bool& gamePanel = gameShown; //!< as it is called here

    const host::AudioClipPtr& SoundStartTurn = player_Starter; //!< as it is called here
    host::AudioClipPtr SoundCard_0, SoundRotateCard, SoundBanCard, SoundUno, SoundTake2Card;

protected:
    void onCreated() override;
    bool hasBegun() const override { return gamePanel; }

private:
    void loadSounds();
    host::Routine MoveStartCards(uno_card* start);
    host::Routine run(host::Routine show);
    void finish();

    host::RoutineHandle m_show;
    std::function<void()> m_then; //!< what follows what is being shown
};

namespace uno {
//! The one that is open, for its parts.
inline uno_manager& manager() { return *uno_manager::head; }
} // namespace uno
