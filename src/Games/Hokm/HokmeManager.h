#pragma once

#include "Games/Hokm/Cards/PassoreCard.h"
#include "Games/Hokm/GameStatusDebugger.h"
#include "Games/Hokm/Hokme_Bot.h"
#include "Games/Kit/ChosenRandom.h"
#include "Games/Kit/GameTable.h"
#include "Host/Scene/Ref.h"

#include <array>

class CardDeck;
class HokmeMenu;
class HokmeNetwork;
class HokmePlayer;
class HokmeResetRoundPanel;
class HokmeTable;
class HokmeTurnPanel;
class HokmeVectoryPanel;
class HokmeWaittingForPickHokme;

namespace gamelogic {
class HokmeLogic;
}

//! The Hokm table: it seats the players, deals, applies the trump, gives the turn and closes tricks.
//!
//! Online the server decides, through `network`; offline the rules model, `server`, against three bots.
//! Chairs are numbered from 0 in the order of play, chairs 0 and 2 are team 1; offline the user is chair 0.
class HokmeManager : public GameTable {
    Q_OBJECT
    QML_ELEMENT
    //! Points that win the game.
    Q_PROPERTY(int rounds READ rounds NOTIFY changed)
    //! Nothing on the table may be touched now.
    Q_PROPERTY(bool blocked MEMBER PanelBlocker NOTIFY changed)
    //! 0 to 3 a suit, 4 Saras, 5 Naras; -1 until it is known.
    Q_PROPERTY(int trump MEMBER m_trumpIcon NOTIFY changed)
    //! The crown that flies to a new king.
    Q_PROPERTY(host::SceneObject* crown MEMBER Crown)

public:
    //! Chairs 0 and 2, chairs 1 and 3.
    enum class king { team1, team2 };

    explicit HokmeManager(QObject* parent = nullptr);
    ~HokmeManager() override;

    static host::Ref<HokmeManager> _head;

    //! The seat of a chair.
    HokmePlayer* PlayerOn(int chair) const;
    bool IsHokmKnown() const;
    int rounds() const;

    // Cards

    //! Deals: everybody holds `value` cards afterwards, counting those they had.
    void SetPlayersCard(int value);
    //! Takes played cards off the screen.
    void removeuesedcards(const std::vector<PassoreCard*>& list);
    //! All cards back into the deck, at their plain worth.
    void RestartCards();
    void RestartKingIcon();
    void RestartDasts();
    //! Neither team has won a round.
    void RestartScores();
    //! Names the next king, after a round that this team has won.
    void RestartKing(king winteam);
    //! Every seat is left without cards, crown, trump and tricks.
    void StartNewRound();
    //! Adds both to the end of the deck. The rules don't deal them.
    void CreateJokers();

    // The trump

    Q_INVOKABLE void NormalHokm(int mode);
    Q_INVOKABLE void Saras();
    Q_INVOKABLE void Naras();
    //! Sets every card's strength. -1 is Saras, -2 Naras.
    void ApplyTrump(int mode);
    //! The icon that a seat shows for a trump.
    static int IconOf(int mode) { return mode >= 0 ? mode : 3 - mode; }

    // Turns and tricks

    void SetTurnOnTable();
    //! Offline: the rules model takes a card that lies on the table.
    void PutCardOnTable(PassoreCard& card);
    //! After a card. `result` is the chair that took the trick, -1 while it is open; with `DontCardsMove` the
    //! trick doesn't fly.
    void UpdateData(int result, bool DontCardsMove = false);
    //! Trick marks of both teams.
    void SetDasts(int team1, int team2);
    //! A crown flies to the king's seat.
    void MoveCrown(HokmePlayer& king);

    GameStatusDebugger gamestatusdebugger;
    std::unique_ptr<gamelogic::HokmeLogic> server;
    ChosenRandom random; //!< of that model
    HokmeNetwork* network = nullptr;
    CardDeck* creator = nullptr;
    HokmeTable* table = nullptr;
    HokmeTurnPanel* turn_panel = nullptr;
    HokmeMenu* menu = nullptr;
    HokmeVectoryPanel* win_panel = nullptr;
    HokmeResetRoundPanel* Reset_panel = nullptr;
    HokmeWaittingForPickHokme* hokmewaittingforpickhokme = nullptr;

    std::vector<HokmePlayer*> PlayerList;   //!< by place on the screen
    std::vector<PassoreCard*> PassoreCards; //!< the deck, by number
    std::vector<PassoreCard*> UselessCard;  //!< played in this round
    std::array<Hokme_Bot, 4> bots;          //!< by place
    HokmePlayer* StarterPlayer = nullptr;   //!< the king at the start of a round, then whose turn it is
    PassoreCard::CardMode HokmeMode = PassoreCard::CardMode::none;
    king HokmeKing = king::team1;
    bool SarasNaras = false; //!< the round is played without trump
    int PlayerTurnIndex = 0; //!< the chair that took the last trick
    QStringList Offlinelogs;
    bool PanelBlocker = false;
    host::SceneObject* Crown = nullptr;

    const host::AudioClipPtr& StartTurn = player_Starter; //!< as it is called here
    host::AudioClipPtr musicAudioClip, GetDast, Hokm_Boridan, Hokm_End_Round, Hokm_Show_Hokm, Loos,
        PutCardOnTheTable, PutUpCard, Win;

protected:
    void onCreated() override;
    //! Four entries by chair, null for an empty one: others play on where somebody is missing.
    std::vector<std::shared_ptr<Present>> playersOf(const Room& room) const override;

private:
    bool findParts();
    void SitPlayers();
    void CreateCards();
    void listenToHand();
    void loadSounds();
    bool mayDrag(const PassoreCard& card) const;
    host::Routine MoveStartCards();
    void endOfflineGame();
    void MoveCardsDastsStart(int result);
    void GetDasts(int result);

    host::RoutineHandle m_deal;
    int m_trumpIcon = -1;
};

namespace hokm {
//! The one that is open, for its parts.
inline HokmeManager& manager() { return *HokmeManager::_head; }
} // namespace hokm
