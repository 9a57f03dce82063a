/*
 * Runs a four-seat trick game as a state machine over `phase`: the turn passes round the bids
 * until it is back at the starter, then cards are played until four lie on the table and
 * setwinner() takes them. When a seat comes to play, checkMove() sets the `isactive` flags on
 * which PlayCard() and PlayableCards() rely. The cards stay in PassoreCards throughout; hands and
 * table hold pointers into it, so dealing and playing move pointers and no cards.
 */
#include "SpadesLogic.h"

#include <algorithm>

namespace gamelogic {

namespace {

constexpr int next(int seat) { return (seat + 1) % 4; }

} // namespace

SpadesLogic::SpadesLogic(int starter, Random& random)
    : FirstPlayer(starter), PlayerTurnIndex(starter), random(random) {
    constexpr std::array order{SpadesCardMode::Del, SpadesCardMode::Ghishniz, SpadesCardMode::Khesht,
                               SpadesCardMode::Pik};
    // The index gives both suit and value: 40 is order[40 / 13] = order[3], so Pik, with value 40
    // % 13 + 1 = 2, the three.
    for (int index = 0; index < 52; ++index) {
        PassoreCards[index].mode = order[index / 13];
        PassoreCards[index].Cardindex = index;
        PassoreCards[index].Cardvalue = index % 13 + 1;
    }
    for (int seat = 0; seat < 4; ++seat)
        PlayerList[seat].index = seat;
    SetPlayersCard();
}

void SpadesLogic::SetPlayersCard() {
    LogicSpadesCards deck;
    for (LogicSpadesCard& card : PassoreCards) {
        card.isactive = false;
        deck.push_back(&card);
    }
    // Each seat draws 13 random cards, and a drawn card leaves the deck, so none is dealt twice
    // and the 52 are used up.
    for (int turn = 0, seat = FirstPlayer; turn < 4; ++turn, seat = next(seat)) {
        LogicSpadesPlayer& player = PlayerList[seat];
        player.Cards.clear();
        for (int dealt = 0; dealt < 13; ++dealt) {
            const auto card = deck.begin() + random.range(0, static_cast<int>(deck.size()));
            (*card)->owner = seat;
            player.Cards.push_back(*card);
            deck.erase(card);
        }
    }
    // Has to follow each deal, because PlayCard() sets the Score of cards thrown away to 0.
    NormalHokm(SpadesCardMode::Pik);
}

void SpadesLogic::NormalHokm(SpadesCardMode mode) {
    gamehokme = mode;
    // The lowest trump scores 100 and the best plain card 13, so a trump beats whatever isn't one.
    for (LogicSpadesCard& card : PassoreCards)
        card.Score = card.Cardvalue * (card.mode == mode ? 100 : 1);
}

bool SpadesLogic::playerbid(int value) {
    if (phase != Phase::Bidding || value < 0 || value > 13) return false;
    PlayerList[PlayerTurnIndex].TargetDast = value;
    PlayerTurnIndex = next(PlayerTurnIndex);
    // Back at the starter means that four seats have bid: with starter 2 the order is 2, 3, 0, 1,
    // and then seat 2 leads.
    if (PlayerTurnIndex == FirstPlayer) {
        phase = Phase::Playing;
        checkMove();
    }
    return true;
}

bool SpadesLogic::HasBid(int seat) const {
    // Counts seats from the starter; the + 4 keeps the remainder from going negative. With starter
    // 3 and seat 0 in turn, seat 3 has place 0 and seat 0 place 1, so just seat 3 has bid.
    const auto place = [this](int of) { return (of - FirstPlayer + 4) % 4; };
    return phase != Phase::Bidding || place(seat) < place(PlayerTurnIndex);
}

void SpadesLogic::checkMove() {
    const LogicSpadesCards& hand = PlayerList[PlayerTurnIndex].Cards;
    const auto follows = [this](const LogicSpadesCard* card) { return card->mode == TableMode; };
    const auto plain = [](const LogicSpadesCard* card) { return card->mode != SpadesCardMode::Pik; };
    // For the leader TableMode is `none`, which no dealt card has, so nothing has to be followed.
    const bool mustFollow = std::ranges::any_of(hand, follows);
    // Spades are held back until they are broken, unless the leader has nothing else
    const bool noSpades = TableMode == SpadesCardMode::none && !BreakePik && std::ranges::any_of(hand, plain);
    // A seat that can't follow may play its whole hand, spades included, since noSpades is false
    // once a suit is led.
    for (LogicSpadesCard* card : hand)
        card->isactive = mustFollow ? follows(card) : !noSpades || plain(card);
}

LogicSpadesCards SpadesLogic::PlayableCards(int seat) const {
    LogicSpadesCards playable;
    if (phase == Phase::Playing && seat == PlayerTurnIndex)
        std::ranges::copy_if(PlayerList[seat].Cards, std::back_inserter(playable),
                             &LogicSpadesCard::isactive);
    return playable;
}

bool SpadesLogic::PlayCard(int Cardindex) {
    if (phase != Phase::Playing || Cardindex < 0 || Cardindex >= 52) return false;
    LogicSpadesCard& card = PassoreCards[Cardindex];
    if (card.owner != PlayerTurnIndex || !card.isactive) return false;

    // The led card fixes the suit before checkMove() runs for the next seat.
    if (tableCards.empty()) {
        TableMode = card.mode;
        if (card.mode == SpadesCardMode::Pik) BreakePik = true;
    }
    // A discard can't win: a led two still scores 1, a discarded plain ace 0.
    if (card.mode != TableMode && card.mode != gamehokme) card.Score = 0;
    LogicSpadesCards& hand = PlayerList[PlayerTurnIndex].Cards;
    // Done while the played card is still in the hand, so its flag goes too. Its `owner` stays,
    // for TrickWinner() to read, so the flag is what stops it from being played again.
    for (LogicSpadesCard* held : hand)
        held->isactive = false;
    std::erase(hand, &card);
    tableCards.push_back(&card);

    if (tableCards.size() == PlayerList.size()) {
        phase = Phase::TrickFull;
    } else {
        PlayerTurnIndex = next(PlayerTurnIndex);
        checkMove();
    }
    return true;
}

int SpadesLogic::TrickWinner() const {
    const auto best = std::ranges::max_element(tableCards, {}, &LogicSpadesCard::Score);
    return best == tableCards.end() ? -1 : (*best)->owner;
}

int SpadesLogic::setwinner() {
    if (phase != Phase::TrickFull) return -1;
    const int winner = TrickWinner();
    // Catches spades that were thrown or trumped in, not led. It has to read the table before the
    // cards are cleared, and set the flag before checkMove() uses it.
    BreakePik = BreakePik || std::ranges::count(tableCards, SpadesCardMode::Pik, &LogicSpadesCard::mode) > 0;
    ++PlayerList[winner].Dastvalue;
    PlayerTurnIndex = winner;
    tableCards.clear();
    TableMode = SpadesCardMode::none;

    // After the thirteenth trick the hands are empty, so the round is scored and no moves are
    // worked out.
    if (--win > 0) {
        phase = Phase::Playing;
        checkMove();
    } else {
        ScoreRound();
    }
    return winner;
}

void SpadesLogic::ScoreRound() {
    // SetTeamScore() also clears the seat's bid and tricks, so it may run just once per seat and
    // round.
    team_1_score += SetTeamScore(PlayerList[0]) + SetTeamScore(PlayerList[2]);
    team_2_score += SetTeamScore(PlayerList[1]) + SetTeamScore(PlayerList[3]);
    phase = std::max(team_1_score, team_2_score) >= TargetScore ? Phase::GameOver : Phase::RoundOver;
}

// Bid 4 and won 6 gives 42 and two bags; won 3 gives -40. A bid of 0 gives 50 when kept, and one
// point and one bag per trick when not.
int SpadesLogic::SetTeamScore(LogicSpadesPlayer& player) {
    const int bid = player.TargetDast;
    const int extra = player.Dastvalue - bid;
    int score = bid * 10;
    if (extra < 0) {
        score = -score;
    } else if (extra == 0) {
        if (bid == 0) score = 50;
    } else {
        score += extra;
        player.IllegalValue += extra;
        // Bags above the limit are dropped with the rest: 9 and 3 more make 12, which costs 100
        // and leaves 0.
        if (player.IllegalValue >= BagLimit) {
            score -= 100;
            player.IllegalValue = 0;
        }
    }
    player.TargetDast = 0;
    player.Dastvalue = 0;
    return player.RoundScore = score;
}

bool SpadesLogic::StartNewRound() {
    if (phase != Phase::RoundOver) return false;
    // Moved before the deal, which begins at FirstPlayer. Team scores and bags carry over.
    FirstPlayer = next(FirstPlayer);
    PlayerTurnIndex = FirstPlayer;
    win = 13;
    phase = Phase::Bidding;
    SetPlayersCard();
    return true;
}

int SpadesLogic::WinnerTeam() const {
    if (team_1_score == team_2_score) return -1;
    return team_1_score > team_2_score ? 0 : 1;
}

} // namespace gamelogic
