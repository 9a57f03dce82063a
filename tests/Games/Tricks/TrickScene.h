#pragma once

#include "Games/Kit/Cards/CardTrick.h"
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
    bool playUntil(Condition&& holds) {
        for (int i = 0; i < 20000; ++i) {
            if (holds()) return true;
            tapWhatIsOffered();
            step(0.1);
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
        dragCard(user, *card, strip.mapToScene({strip.width() / 2, strip.height() / 2}));
        user.wait(0.5);
        EXPECT_EQ(card->Pose().middle, place);
        dragCard(user, *card, {270, 450});
        EXPECT_TRUE(table().trick->Holds(card));
    }
};
