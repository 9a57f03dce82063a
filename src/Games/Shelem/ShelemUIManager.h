#pragma once

#include "GameLogic/Shelem/ShelemLogic.h"
#include "Games/Kit/GameTable.h"
#include "Games/Shelem/ShelemUIPlayer.h"
#include "Host/Scene/Ref.h"

class CardDeck;
class ShelemNetwork;
class ShelemScorePanel;
class ShelemUIBidManager;
class ShelemUIFinishGame;
class ShelemUILoading;
class ShelemUIOwnerPanel;
class ShelemUIRemoveExtraCards;
class ShelemUISetHokme;
class ShelemUISetTurn;
class ShelemUITable;

//! The Shelem table: one person against three bots. It knows no rules: it sends what the user does through
//! `network`, and shows what comes back, one operation for each message.
//!
//! Seats are named by their chair, 0 to 3 in the order of play; even and odd ones are the two teams.
class ShelemUIManager : public GameTable {
    Q_OBJECT
    QML_ELEMENT
    //! A place on the table waits for the user's card.
    Q_PROPERTY(bool waitsForCard READ waitsForCard NOTIFY changed)
    //! The crown that flies to a new king.
    Q_PROPERTY(host::SceneObject* crown MEMBER crown)

public:
    using State = gamelogic::ShelemLogic::State;
    using ShelemAction = gamelogic::ShelemAction;
    using GameTable::GameTable;

    static host::Ref<ShelemUIManager> Instance;

    // What the server says
    //! What every message tells. `isKingKnown`: only one kind names the king.
    void TakeState(const ShelemAction& action, bool isKingKnown);
    void Action_SendFistBidderAndCards(int firstBidder);
    void Action_UpdateBidAndTurn(const ShelemAction& action);
    void Action_SetKingAndShowExtraCards(const ShelemAction& action);
    host::Routine Action_StartPlayingCardFromKing(gamelogic::ShelemMatch extraMatches);
    void Action_PlayCard(const ShelemAction& action);
    void Action_PlayCardAndResetAndStartBidding(const ShelemAction& action);
    void Action_PlayCardAndFinishGame(const ShelemAction& action);

    //! Deals a round, and gives the first turn when the cards have arrived.
    void BraodCastStartCards(const QList<gamelogic::ShelemCardIds>& data);
    void SetTurn();
    void MoveCrown(QQuickItem* crownPlace);
    void UpdateScores();

    ShelemUIPlayer* PlayerOn(int chair) const { return players[size_t(placeOf(chair))]; }
    ShelemUIPlayer* Owner() const { return players[0]; }
    ShelemUIPlayer* King() const; //!< null while nobody is
    //! The table has given the user the turn, and nothing has been answered since.
    bool IsOwnTurn() const { return m_isOwnTurn; }
    //! The user has tapped a card.
    void OnClick(ShelemUICard* card);
    //! A card flies; until it has arrived, taps on others count for nothing.
    void Await(const ShelemUICard* card) { m_moving = card; }
    bool isCardMoving() const { return m_moving && m_moving->IsFlying(); }

    ShelemNetwork* network = nullptr;
    ShelemUILoading* loadingPanel = nullptr;
    ShelemUISetTurn* setTurnPanel = nullptr;
    ShelemUIBidManager* bidPanel = nullptr;
    ShelemUIRemoveExtraCards* removeExtraCards = nullptr;
    ShelemUITable* table = nullptr;
    ShelemUIOwnerPanel* ownerPanel = nullptr;
    ShelemUISetHokme* setHokme = nullptr;
    ShelemScorePanel* scorePanel = nullptr;
    ShelemUIFinishGame* finishGamePanel = nullptr;
    CardDeck* creator = nullptr;

    std::vector<ShelemUIPlayer*> players; //!< by place on the screen, the user's first
    std::vector<ShelemUICard*> cards;     //!< by id
    int turn = 0;
    int king = 0; //!< as the server named it after the bidding; see King()
    State gameState = State::WaitingForPlayers;
    host::SceneObject* crown = nullptr;

    const host::AudioClipPtr& startTurnSound = player_Starter; //!< as it is called here
    host::AudioClipPtr backGroundSound, showHokmeSound, playCardSound, playHokmeCardSound,
        collectingTableCardsSound, finishRoundSound, winGameSound, loseGameSound;

protected:
    void onCreated() override;
    //! By chair; null for an empty one.
    std::vector<std::shared_ptr<Present>> playersOf(const Room& room) const override;

private:
    bool waitsForCard() const;
    bool findParts();
    void SitPlayers();
    void listenToCards();
    void loadSounds();
    void RefreshPlayers();
    void ShowExtraCardToKing();
    host::Routine ShowScorePanelBeforeBidding(ShelemAction action);
    host::Routine giveTurnAfterDeal();
    void ResetRound();

    host::Ref<const ShelemUICard> m_moving;
    bool m_isOwnTurn = false;
};

namespace shelem {
//! The one that is open, for its parts.
inline ShelemUIManager& manager() { return *ShelemUIManager::Instance; }
} // namespace shelem
