#pragma once

#include "Core/Records/GameIds.h"
#include "GameLogic/Uno/UnoLogic.h"
#include "Games/Shared/TableFixture.h"
#include "Games/Uno/Panels/uno_startturn.h"
#include "Games/Uno/Panels/uno_victory.h"
#include "Games/Uno/UnoMoves.h"

//! The UNO table, played by drags and taps.
class UnoTest : public TableTest {
protected:
    void open(int seats) {
        enter("UNO", PracticeTable::makeRoom(1, seats));
        manager().random.source = &random;
    }
    static uno_manager& manager() { return *uno_manager::head; }
    static uno_player& own() { return *manager().PlayerAt(manager().seatAt(0)); }

    //! Frame by frame: movements follow each other.
    void wait(double seconds) {
        stepUntil([] { return false; }, seconds);
    }
    //! Until the user has a card to play.
    void reachOwnTurn() {
        ASSERT_TRUE(stepUntil(
            [this] {
                if (!manager().isYourTurn() || manager().isBusy()) return false;
                if (own().accessCards.empty()) user.click("drawPile");
                return !own().accessCards.empty();
            },
            600));
        wait(0.5);
    }
    QPointF middleOf(const GameCard& card) const {
        const QQuickItem* item = card.object();
        return item->mapToScene({item->width() / 2, item->height() / 2});
    }
    QPointF onTable() const { return user.find("drawPile")->mapToScene({-120, 120}); }

    //! Whether each card is in one pile or hand, and its holder knows it.
    static bool isDeckWhole() {
        std::vector<int> seen(104);
        bool isRight = true;
        const auto count = [&](const std::vector<uno_card*>& cards, const uno_player* holder) {
            for (const uno_card* card : cards) {
                ++seen[size_t(card->number)];
                isRight &= card->myPlayer == holder;
            }
        };
        count(manager().table->tableCards, nullptr);
        count(manager().table->tableStorageCards, nullptr);
        for (const uno_player* player : manager().players)
            count(player->cards, player);
        return isRight && std::ranges::count(seen, 1) == 104;
    }
};
