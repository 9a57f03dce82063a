#pragma once

#include "GameLogic/Mensch/MenschLogic.h"
#include "Games/Kit/ChosenRandom.h"
#include "Games/Kit/TurnTable.h"
#include "Host/Scene/Ref.h"

class MenschNetwork;
class MenschNut;
class MenschTurnPanel;
class Ranking;
class RollingDie;

//! The Mensch table: it shows rolls, lets the nuts walk, and passes the turn.
//!
//! Online the server decides through `network`, offline the rules model `logic`, with the user on seat 0 and
//! bots on the others.
class MenschManager : public TurnTable {
    Q_OBJECT
    QML_ELEMENT
    //! The user may roll.
    Q_PROPERTY(bool canRoll READ canRoll NOTIFY changed)
    //! The user may choose a nut.
    Q_PROPERTY(bool canMove READ canMove NOTIFY changed)
    //! The seat whose roll is on the die, -1 when it is blank.
    Q_PROPERTY(int roller MEMBER m_roller NOTIFY changed)

public:
    using States = QList<gamelogic::MenschLogicNut_DataForSend>;

    explicit MenschManager(QObject* parent = nullptr);
    ~MenschManager() override;

    static host::Ref<MenschManager> head;

    bool canRoll() const { return m_isPlaying && isYourTurn() && m_roller < 0; }
    bool canMove() const { return m_choosing && isYourTurn(); }
    int firstSeat() const override { return logic->GetTurn(); }
    void begin(int seat) override;
    //! The server's news bring the game.
    void watch() override {}

    //! The user's taps.
    Q_INVOKABLE void ClickDice();
    void ClickNut(MenschNut& nut);

    //! After a moment, a seat may roll. Bots do.
    host::Routine SetTurn(int seat);
    //! Shows a seat's roll, then lets the nuts glow that may move by it. True when there are any.
    host::Routine ShowRoll(int seat, int value, const States& states);
    //! Lets a nut walk to its new place. Then all others take theirs: captured ones go home.
    host::Routine ShowMove(int nut, const States& states);
    //! Every nut stands at once where its state puts it.
    void PlaceNuts(const States& states);
    bool areSane(const States& states) const;
    void FinishGame(const QList<int>& ranking);
    bool isChoosing() const { return m_choosing; }

    std::unique_ptr<gamelogic::MenschLogic> logic; //!< offline only
    ChosenRandom random;                           //!< of that model
    MenschNetwork* network = nullptr;
    MenschTurnPanel* TurnPanel = nullptr;
    Ranking* VictoryPanel = nullptr;
    RollingDie* Dice = nullptr;
    std::vector<MenschNut*> Nuts; //!< seat by seat

    const host::AudioClipPtr& StartTurn = player_Starter; //!< as it is called here
    host::AudioClipPtr NutMove, NutWin, NutKill, DiceGet6, DiceClick, TimerEnd;

protected:
    void onCreated() override;

private:
    void loadSounds();
    States offlineStates() const { return logic->GetNutsData(logic->Nuts); }
    host::Routine PlayOffline();
    host::Routine MoveOffline(int nut);
    void DeActiveNuts();

    int m_roller = -1;
    bool m_isPlaying = false, m_choosing = false;
};

namespace mensch {
//! The one that is open, for its parts.
inline MenschManager& manager() { return *MenschManager::head; }
} // namespace mensch
