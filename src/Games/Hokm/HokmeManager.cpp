#include "Games/Hokm/HokmeManager.h"

#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/HokmeNetwork.h"
#include "Games/Hokm/HokmePlayer.h"
#include "Games/Hokm/HokmeTable.h"
#include "Games/Hokm/Panels/HokmeMenu.h"
#include "Games/Hokm/Panels/HokmeResetRoundPanel.h"
#include "Games/Hokm/Panels/HokmeTurnPanel.h"
#include "Games/Hokm/Panels/HokmeVectoryPanel.h"
#include "Games/Hokm/Panels/HokmeWaittingForPickHokme.h"
#include "Games/Kit/Cards/CardDeck.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Games/Kit/Cards/CardTrick.h"

#include <algorithm>

using gamelogic::HokmeLogic;

host::Ref<HokmeManager> HokmeManager::_head;

HokmeManager::HokmeManager(QObject* parent) : GameTable(parent) {}
HokmeManager::~HokmeManager() = default;

// Setting up the table

void HokmeManager::onCreated() {
    _head = this;
    loadSounds();
    if (!findParts()) return giveUp();
    if (!takeSeats(1, HokmeLogic::Chairs)) return;
    // Without a target a game against bots would never end
    server = std::make_unique<HokmeLogic>(std::max(1, room()->GameRound.value_or(7)), random);
    SitPlayers();
    CreateCards();
    listenToHand();
    if (!isOnline()) network->setEnabled(false);
    if (isViewer()) network->WatchGame();
    PlayMusic(musicAudioClip);
    emit changed();
}

bool HokmeManager::findParts() {
    PlayerList = takeAll<HokmePlayer>(&HokmePlayer::place);
    for (HokmePlayer* player : PlayerList)
        player->hand = player->object()->componentInChildren<CardHand>(true);
    return take(network, creator, table, turn_panel, menu, win_panel, Reset_panel,
                hokmewaittingforpickhokme) &&
           PlayerList.size() == HokmeLogic::Chairs &&
           std::ranges::find(PlayerList, nullptr, &HokmePlayer::hand) == PlayerList.end();
}

std::vector<std::shared_ptr<Present>> HokmeManager::playersOf(const Room& room) const {
    std::vector<std::shared_ptr<Present>> players(HokmeLogic::Chairs);
    if (isOnline()) {
        for (const auto& present : room.Presents)
            if (present && present->IsReady == true && present->ChairNumber < HokmeLogic::Chairs)
                players[*present->ChairNumber] = present;
        return players;
    }
    players[0] = ownPresent();
    size_t chair = 1;
    for (const auto& present : room.Presents)
        if (present && present != ownPresent() && chair < players.size()) players[chair++] = present;
    return players;
}

void HokmeManager::SitPlayers() {
    for (HokmePlayer* player : PlayerList) {
        player->set(player->index, seatAt(player->place));
        player->hand->own = player->place == 0 && !isViewer();
        bots[size_t(player->place)].player = player;
        bots[size_t(player->place)].Power = !isOnline() && player->place != 0;
    }
    table->team_1 = {PlayerOn(0), PlayerOn(2)};
    table->team_2 = {PlayerOn(1), PlayerOn(3)};
    StarterPlayer = PlayerOn(0);
    if (!isOnline()) return;
    // Others who read the shared room rely on this order
    auto& presents = room()->Presents;
    erase_if(presents, [this](const auto& present) {
        return !present || (present->IsReady != true && present != ownPresent());
    });
    std::ranges::stable_sort(presents, {}, &Present::ChairNumber);
}

void HokmeManager::CreateCards() {
    PassoreCards = creator->CreateCards<PassoreCard>();
    for (PassoreCard* card : PassoreCards) {
        const gamelogic::HokmeLogicCard& known = server->Cards[size_t(card->number)];
        card->mode = known.mode;
        card->Cardvalue = card->Score = known.BasicScore;
    }
}

void HokmeManager::CreateJokers() {
    for (const auto& [card, value] : creator->CreateJokers()) {
        auto* joker = static_cast<PassoreCard*>(card);
        joker->Cardvalue = joker->Score = value;
        PassoreCards.push_back(joker);
    }
}

void HokmeManager::listenToHand() {
    CardHand* hand = PlayerList[0]->hand;
    hand->layout.mayPart = [](int playable, int held) {
        return playable < held && (held >= 9 || (playable >= 3 && held >= 6));
    };
    hand->mayDrag = [this](GameCard* card) { return mayDrag(*static_cast<PassoreCard*>(card)); };
    connect(hand, &CardHand::tapped, this,
            [](GameCard* card) { static_cast<PassoreCard*>(card)->OnClick(); });
    connect(hand, &CardHand::pickedUp, this, [this] {
        table->CancelCardMove();
        PlaySound(PutUpCard);
    });
    connect(hand, &CardHand::dropped, this, [](GameCard* card) { static_cast<PassoreCard*>(card)->Play(); });
}

bool HokmeManager::mayDrag(const PassoreCard& card) const {
    const int turn = isOnline() ? network->Turn : server->UserTurn;
    return card.isactive && !PlayerList[0]->isused && turn == PlayerList[0]->index;
}

void HokmeManager::loadSounds() {
    const std::pair<host::AudioClipPtr&, const char*> clips[] = {
        {musicAudioClip, "music/Gameplay"}, {GetDast, "games/Trick"},        {Hokm_Boridan, "games/Cut"},
        {Hokm_End_Round, "games/RoundEnd"}, {Hokm_Show_Hokm, "games/Trump"}, {Loos, "games/Lost"},
        {PutCardOnTheTable, "games/Card"},  {PutUpCard, "games/CardLift"},   {Win, "games/Won"},
    };
    for (const auto& [clip, name] : clips)
        clip = TableSounds::clip(QLatin1String(name));
}

HokmePlayer* HokmeManager::PlayerOn(int chair) const { return PlayerList[size_t(placeOf(chair))]; }

int HokmeManager::rounds() const { return server ? server->Round.value_or(0) : 0; }

bool HokmeManager::IsHokmKnown() const { return m_trumpIcon >= 0; }
