#pragma once

#include "Games/Kit/Cards/CardTrick.h"
#include "Games/Shared/MovingRow.h"
#include "Games/Shared/TableFixture.h"
#include "Games/Tricks/TrickTaps.h"

#include <algorithm>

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

        ASSERT_TRUE(playUntil([] { return table().Player(0).turn() > 0; }));
        user.wait(0.5);
        card = *std::ranges::find_if(own.hand->cards(), [&](const auto* each) { return own.MayPlay(each); });
        const QPointF spot = card->object()->mapToScene({18, 100});
        user.carry(spot, spot);
        EXPECT_TRUE(table().trick->Holds(card)) << "a slow tap";
    }

    //! As a turn begins, the row spreads, and people still tap where a card had just lain.
    void expectOnlyCardsThatWereAimedAtArePlayed() {
        const TrickSeat& own = table().Player(0);
        MovingRow row(*own.hand);
        for (const bool isAimed : {false, true})
            for (const double delay : {0.15, 0.25, 0.35, 0.45}) {
                SCOPED_TRACE(testing::Message()
                             << (isAimed ? "the same card" : "a neighbour") << " after " << delay << " s");
                std::optional<MovingRow::Spot> spot;
                const auto mayTap = [&] {
                    if (own.turn() < 0) {
                        row.note();
                        return false;
                    }
                    spot = row.find([&](const GameCard* meant, const GameCard* there) {
                        return (meant == there) == isAimed && own.MayPlay(there);
                    });
                    if (!spot) user.wait(0.6);
                    return spot.has_value();
                };
                ASSERT_TRUE(playUntil(mayTap, 0.02));
                user.wait(delay - 0.04);
                user.click(spot->point);
                EXPECT_EQ(table().trick->Holds(spot->there), isAimed);
                if (isAimed || table().trick->Holds(spot->meant)) continue;
                user.wait(0.2);
                user.click(spot->point); // as people do who are used to double clicks
                EXPECT_FALSE(table().trick->Holds(spot->there));
                user.wait(0.5);
                user.click(spot->point);
                EXPECT_TRUE(table().trick->Holds(spot->there)) << "by now it is seen there";
            }
    }
};
