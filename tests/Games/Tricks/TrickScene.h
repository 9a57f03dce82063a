#pragma once

#include "Games/Kit/Cards/CardTrick.h"
#include "Games/Shared/TableFixture.h"
#include "Games/Tricks/TrickTaps.h"

#include <algorithm>
#include <map>

//! The table of a trick game with the given manager, played by taps.
template <class Manager>
class TrickScene : public TableTest {
protected:
    static Manager& table() { return *Manager::_head; }

    void open(const char* game) {
        enter(game, PracticeTable::makeRoom(1));
        table().random.source = &random;
    }
    virtual void tapWhatIsOffered() = 0;
    template <class Condition>
    bool playUntil(Condition&& holds, double by = 0.1) {
        for (int i = 0; i < 20000; ++i) {
            if (holds()) return true;
            tapWhatIsOffered();
            step(by);
        }
        return false;
    }
    void expectCardsAreDraggedOntoTheTableOrBack() {
        ASSERT_TRUE(playUntil([] { return table().Player(0).turn() > 0; }));
        user.wait(0.5);
        const auto& own = table().Player(0);
        const GameCard* card =
            *std::ranges::find_if(own.hand->cards(), [&](const auto* each) { return own.MayPlay(each); });
        const QPointF place = card->Pose().middle;
        const QQuickItem& strip = *own.hand->strip;
        for (const double below : {0.1, 0.5, 1.05}) {
            dragCard(user, *card, strip.mapToScene({strip.width() / 2, strip.height() * below}));
            user.wait(0.5);
            EXPECT_EQ(card->Pose().middle, place) << below;
        }
        dragCard(user, *card, {270, 450});
        EXPECT_TRUE(table().trick->Holds(card));
    }

    //! As a turn begins, the row spreads, and people still tap where a card had just lain.
    void expectOnlyCardsThatWereAimedAtArePlayed() {
        const TrickSeat& own = table().Player(0);
        const auto& hand = *own.hand;
        const double half = hand.object()->scale() * table().deck.front()->object()->width() / 2;
        std::map<const GameCard*, double> before;
        // Each card lies above the one before; null at an edge, which a tap may miss
        const auto cardAt = [&](double x, auto&& middleOf) {
            const GameCard* found = nullptr;
            for (const GameCard* card : hand.cards()) {
                const double way = std::abs(x - middleOf(card)) - half;
                if (way < 5) found = way < -5 ? card : nullptr;
            }
            return found;
        };
        for (const bool isAimed : {false, true})
            for (const double delay : {0.15, 0.25, 0.35, 0.45}) {
                SCOPED_TRACE(testing::Message()
                             << (isAimed ? "the same card" : "a neighbour") << " after " << delay << " s");
                const GameCard *meant = nullptr, *there = nullptr;
                double x = 0;
                const auto mayTap = [&] {
                    if (own.turn() < 0) {
                        for (const GameCard* card : hand.cards())
                            before[card] = card->Pose().middle.x();
                        return false;
                    }
                    for (x = 0; x < 1080; x += 10) {
                        meant = cardAt(x, [&](const GameCard* card) { return before[card]; });
                        there = cardAt(x, [&](const GameCard* card) { return hand.PoseOf(card).middle.x(); });
                        if (meant && there && (meant == there) == isAimed && own.MayPlay(there)) return true;
                    }
                    user.wait(0.6);
                    return false;
                };
                ASSERT_TRUE(playUntil(mayTap, 0.02));
                const QPointF spot = there->object()->parentItem()->mapToScene({x, there->Pose().middle.y()});
                user.wait(delay - 0.04);
                user.click(spot);
                EXPECT_EQ(table().trick->Holds(there), isAimed);
                if (isAimed || table().trick->Holds(meant)) continue;
                user.wait(0.2);
                user.click(spot); // as people do who are used to double clicks
                EXPECT_FALSE(table().trick->Holds(there));
                user.wait(0.5);
                user.click(spot);
                EXPECT_TRUE(table().trick->Holds(there)) << "by now it is seen there";
            }
    }
};
