#pragma once

#include "Games/Backgammon/Board/BackgamonTypes.h"
#include "Games/Backgammon/Board/backgamon_line.h"
#include "Games/Backgammon/Board/backgamon_nut.h"
#include "Games/Kit/ChosenRandom.h"
#include "Games/Kit/TurnTable.h"
#include "Host/Scene/Ref.h"

#include <memory>
#include <optional>

class backgamon_dicemanager;
class backgamon_Douve;
class backgamon_network;
class backgamon_NutCreator;
class backgamon_player;
class backgamon_Reset;
class backgamon_StartTurn;
class backgamon_victory;

namespace gamelogic {
class BackgamonLogic;
}

//! The backgammon table: the board with its thirty checkers, the two players and the panels. It passes the
//! turn, sends hit checkers to the bar and ends rounds and the game.
//!
//! The room's mode says who decides: online the server, through `network`; offline the rules model, `server`,
//! which also chooses the moves of side 1. The table never changes on its own.
//!
//! Side 0 is white, moves from line 0 to 23 and enters from -1; side 1 is black and moves the other way. The
//! user sits at the lower end: on chair 1 the whole board is numbered from the other side.
class backgamon_manager : public TurnTable {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonManager)
    //! Wanted values of the offline dice; -1 is random.
    Q_PROPERTY(int dice0 MEMBER dice_0)
    Q_PROPERTY(int dice1 MEMBER dice_1)
    //! Points that win the game.
    Q_PROPERTY(int points MEMBER MaximomRound NOTIFY changed)
    //! The side at the lower end of the screen.
    Q_PROPERTY(int nearSide READ NearSide NOTIFY changed)
    Q_PROPERTY(bool blocked MEMBER panel_Block NOTIFY changed)

public:
    explicit backgamon_manager(QObject* parent = nullptr);
    ~backgamon_manager() override;

    static host::Ref<backgamon_manager> head;

    int firstSeat() const override;
    void begin(int seat) override;
    void watch() override { ShowGame(); }

    int NearSide() const { return std::max(0, seatAt(0)); }
    backgamon_player& CurrentPlayer() const { return *players[turn]; }
    //! Board lines, trays and bars.
    std::vector<backgamon_line*> AllLines() const;

    //! Gives the move to a side; -1 means the other one.
    void SetTurn(int Turn);
    //! Lets a bot act when it is to move.
    void PlayBot();
    //! Sends the lower of two checkers to its bar.
    void KillNut(backgamon_line& targetline);
    //! Lets the selected checker fly to its slot.
    Q_INVOKABLE void MoveNut();
    //! A checker has arrived.
    void OnMoveComplete(backgamon_line* line, backgamon_nut* nut);
    //! Offline: notices the end of a round or of the game.
    void CheckEndGame();
    host::Routine ResetGame(double WaitTime);
    //! Sets up the next round, and shows the score.
    void ResetBoard();
    void FalseKillers();
    void DeActiveLines();
    //! Widens the touch areas of the mover's lines where there is room, and takes away the others.
    void ResizeLinesScale(bool Resize);
    void GetPlayersStates();

    void Block(bool blocked) { set(panel_Block, blocked); }

    // As the other tables have them, by the names used here
    const std::shared_ptr<Present>& MyPresent = ownPresent();
    Backgamon::Mode GameMode = Backgamon::Offline;
    bool Veiwer = false;
    int& turn = Turn;
    const host::AudioClipPtr& StarterPlayer_sound = player_Starter;

    std::vector<backgamon_player*> players;
    std::vector<backgamon_nut*> nuts;
    std::vector<backgamon_line*> lines;     //!< by index
    std::vector<backgamon_line*> Die_lines; //!< bars, by side
    std::vector<backgamon_line*> Win_lines; //!< trays, by side

    backgamon_dicemanager* DiceManager = nullptr;
    backgamon_NutCreator* Factor = nullptr;
    backgamon_network* network = nullptr;
    backgamon_StartTurn* panel_turn = nullptr;
    backgamon_victory* panel_victory = nullptr;
    backgamon_Reset* panel_reset = nullptr;
    backgamon_Douve* panel_douve = nullptr;
    std::unique_ptr<gamelogic::BackgamonLogic> server; //!< offline only
    ChosenRandom random;                               //!< of that model

    int dice_0 = 1, dice_1 = 1;
    int MaximomRound = 1;
    int Round = 0; //!< rounds that the table knows to be over
    int showclickLimit = 0;
    bool FinishGame = false;
    const bool& Panel_game = gameShown; //!< as it is called here
    bool panel_Block = false;

    backgamon_nut* _selected_nut = nullptr;  //!< moving
    std::optional<QPointF> _target_position; //!< the slot it goes to
    bool Nut_Movementing = false;
    double TimeToFinishMoveNut = 0.2;

    host::AudioClipPtr dice_sound, movenut_sound, BackHome_sound, Killnut_sound, JoftTass_sound,
        Nochoice_sound, Undo_sound, Win_sound, Loos_sound;

protected:
    void onCreated() override;
    void onFixedStep() override;
    bool hasBegun() const override { return Panel_game; }
    std::vector<std::shared_ptr<Present>> playersOf(const Room& room) const override {
        return GameTable::playersOf(room);
    }

private:
    bool findParts();
    void startOfflineGame();
    void SetPlayersData();
    void SetLinesIndex();
    void SetGameData();
    void loadSounds();
    host::Routine PlayBotAfterWeights();
};

namespace backgammon {
//! The one that is open, for its parts.
inline backgamon_manager& manager() { return *backgamon_manager::head; }
} // namespace backgammon
