/*
 * Deals the cards, tracks king and turn, and turns the choice of trump into the card scores that
 * decide the tricks. The 52 cards live in one array; stock, hands, table and bot hold pointers
 * into it, so all of them see a changed score or mark at once. When a round is won and the game
 * goes on, the table calls RestartCards, StartNewRound and SetKing, in that order.
 */
#include "HokmeLogic.h"

namespace gamelogic {

QString nameOf(HokmeCardMode mode) {
    switch (mode) {
    case HokmeCardMode::Pik:
        return QStringLiteral("Pik");
    case HokmeCardMode::Khesht:
        return QStringLiteral("Khesht");
    case HokmeCardMode::Ghishniz:
        return QStringLiteral("Ghishniz");
    case HokmeCardMode::Del:
        return QStringLiteral("Del");
    case HokmeCardMode::none:
        break;
    }
    return QStringLiteral("none");
}

// The bot can take its deck before the cards have values: Cards is declared first, and only
// addresses are handed over. Dealing comes last, since it needs both a filled stock and the users.
HokmeLogic::HokmeLogic(int Round, Random& random)
    : table(*this), Bot(deck(), random), Round(Round), random(random) {
    CreateCards();
    CreatePlayers();
    SetPlayersCard();
}

HokmeLogicCards HokmeLogic::deck() {
    HokmeLogicCards all;
    all.reserve(DeckSize);
    for (auto& card : Cards)
        all.push_back(&card);
    return all;
}

void HokmeLogic::CreateCards() {
    // Number 27 gets the score 27 % 13 + 1 = 2 and the suit 3 - 27 / 13 = 1, which makes it the
    // three of Khesht.
    for (int i = 0; i < DeckSize; ++i) {
        Cards[i].fillMethods(i % HandSize + 1, -1, CardMode(3 - i / HandSize), false);
        Cards[i].listindex = i;
    }
    PlayersCard = deck();
}

void HokmeLogic::CreatePlayers() {
    for (int chair = 0; chair < Chairs; ++chair)
        Users.push_back({.index = chair});
}

void HokmeLogic::SetPlayersCard() {
    for (auto& user : Users)
        GiveCard(user, HandSize);
}

void HokmeLogic::GiveCard(HokmeLogicUser& Hand, int value) {
    for (int i = 0; i < value; ++i) {
        // Each draw is random, so the stock needs no shuffling. It must still hold a card for
        // every draw; four hands of 13 empty it exactly.
        const auto drawn = PlayersCard.begin() + random.range(0, int(PlayersCard.size()));
        (*drawn)->MyPlayer = Hand.index;
        Hand.Cards.push_back(*drawn);
        PlayersCard.erase(drawn);
    }
}

QList<int> HokmeLogic::GetCardlistindexs(const HokmeLogicCards& cards) {
    QList<int> indices;
    indices.reserve(qsizetype(cards.size()));
    for (const auto* card : cards)
        indices.append(card->listindex);
    return indices;
}

QList<int> HokmeLogic::GetPlayersCard(int value) const {
    QList<int> indices;
    for (const auto& user : Users)
        indices += GetCardlistindexs(user.Cards).first(value);
    return indices;
}

QList<int> HokmeLogic::GetPlayersMaximomCard() const {
    QList<int> indices;
    for (const auto& user : Users)
        indices += GetCardlistindexs(user.Cards);
    return indices;
}

int HokmeLogic::PostTurnTime() {
    if (KingPlayer == -1) KingPlayer = UserTurn = random.range(0, Chairs);
    teamking = TeamOf(KingPlayer);
    return KingPlayer;
}

void HokmeLogic::SetKing() {
    // After StartNewRound, teamking holds the winners of the last round. Neighbours belong to
    // different teams, so one step is enough: king 1 passes to chair 2 when team 1 has won.
    if (IsChair(KingPlayer) && TeamOf(KingPlayer) != teamking) KingPlayer = NextChair(KingPlayer);
    UserTurn = KingPlayer;
}

int HokmeLogic::SetPlayerTurn() {
    UserTurn = NextChair(UserTurn);
    table.ActiveCards(Users[UserTurn].Cards);
    return UserTurn;
}

int HokmeLogic::PickNormalHokme(int mode) {
    if (mode == SarasMode) return Saras();
    if (mode == NarasMode) return Naras();
    Hokme = CardMode(mode);
    // The trump two becomes 100 and the trump ace 1300, above the plain maximum of 13. A second
    // call in the same round would multiply again.
    for (auto& card : Cards)
        if (card.mode == Hokme) card.Score *= 100;
    table.ActiveCards(Users[UserTurn].Cards);
    return mode;
}

int HokmeLogic::Saras() {
    table.ActiveCards(Users[UserTurn].Cards);
    SarasOrNaras = true;
    return SarasMode;
}

int HokmeLogic::Naras() {
    SarasOrNaras = true;
    // The two now scores 13 and the ace 1, so the table can still give the trick to the highest
    // score.
    for (auto& card : Cards)
        card.Score = HandSize + 1 - card.BasicScore;
    table.ActiveCards(Users[UserTurn].Cards);
    return NarasMode;
}

void HokmeLogic::RestartCards() {
    // Takes back the trump factor, the reversal and the zeros that deciding a trick leaves behind.
    for (auto& card : Cards) {
        card.IsActive = false;
        card.Score = card.BasicScore;
        card.MyPlayer = -1;
    }
    for (auto& user : Users)
        user.Cards.clear();
    table.uselesscards.clear();
    PlayersCard = deck();
}

void HokmeLogic::StartNewRound() {
    Histories.clear();
    isHokmePiked = false;
    teamking = table.team_win_round;
    SetPlayersCard();
}

int HokmeLogic::BotPlay() {
    return Bot.BotMove(int(table.tablecards.size()), Users[UserTurn].Cards,
                       Users[(UserTurn + 2) % Chairs].Cards, table.tablecards);
}

} // namespace gamelogic
