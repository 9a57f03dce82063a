/*
 * Fills the backgammon board from three parallel lists: line, number of checkers and colour.
 * CreateNuts makes the checkers once and registers them with the manager, their line and their
 * player, while SetNuts hands the same ones out again for a later round. On the board's books they
 * stand on their lines at once; the pictures follow by StartFor, by a slide or by PlaceAllNuts.
 */
#include "Games/Backgammon/Board/backgamon_NutCreator.h"

#include "Games/Backgammon/Board/backgamon_line.h"
#include "Games/Backgammon/Board/backgamon_nut.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_player.h"

#include <algorithm>

// The distance is worked out from the checker's line and colour, so both must be set before
// SetScpaceValue.
void backgamon_NutCreator::putOn(backgamon_line& line, backgamon_nut& nut) {
    nut.MyLine = &line;
    line.nuts.push_back(&nut);
    nut.SetScpaceValue();
}

void backgamon_NutCreator::CreateNuts(const Numbers& lines, const Numbers& counts, const Numbers& modes) {
    backgamon_manager* head = backgamon_manager::head;
    for (qsizetype entry = 0; entry < lines.size(); ++entry) {
        for (int i = 0; i < counts[entry]; ++i) {
            host::SceneObject* made = host::SceneObject::instantiate(*Nut, object());
            auto* nut = made ? made->component<backgamon_nut>() : nullptr;
            if (!nut) return;
            nut->set(nut->Mode, Backgamon::Nutmode(modes[entry]));
            nut->MyPlayer = head->players[modes[entry]];
            nut->Index = int(head->nuts.size());
            made->setObjectName(QStringLiteral("Nut%1").arg(nut->Index));
            head->nuts.push_back(nut);
            nut->MyPlayer->nuts.push_back(nut);
            putOn(*head->lines[lines[entry]], *nut);
            nut->PlaceAt(nut->Mode == Backgamon::black ? blackStartPos : witeStartPos, i);
        }
    }
}

// Takes checkers in list order and leaves their `MyPlayer` alone, so the colours must come in the
// same order as in CreateNuts.
void backgamon_NutCreator::SetNuts(const Numbers& lines, const Numbers& counts, const Numbers& modes) {
    backgamon_manager* head = backgamon_manager::head;
    auto next = head->nuts.begin();
    for (qsizetype entry = 0; entry < lines.size(); ++entry) {
        backgamon_line* line = head->lines[lines[entry]];
        for (int i = 0; i < counts[entry] && next != head->nuts.end(); ++i, ++next) {
            (*next)->set((*next)->Mode, Backgamon::Nutmode(modes[entry]));
            (*next)->set((*next)->state, Backgamon::InBoard);
            putOn(*line, **next);
        }
        line->startRoutine(line->Set_Nuts_At_Line_WithTween());
    }
}

void backgamon_NutCreator::PlaceAllNuts() {
    for (backgamon_line* line : backgamon_manager::head->AllLines())
        line->Set_Nuts_At_Line();
}

host::Routine backgamon_NutCreator::StartFor() {
    backgamon_manager* head = backgamon_manager::head;
    m_isStarting = true;
    head->Block(true);
    std::vector<backgamon_line*> black, white;
    for (backgamon_line* line : head->lines)
        if (!line->nuts.empty()) (line->Bottom()->Mode == Backgamon::black ? black : white).push_back(line);
    std::reverse(black.begin(), black.end());
    for (size_t i = 0; i < std::max(black.size(), white.size()); ++i) {
        // Black's line is started without waiting and white's is awaited, which makes the two run
        // side by side and lets white set the pace.
        if (i < black.size()) startRoutine(fillLine(black[i]));
        if (i < white.size()) co_await fillLine(white[i]);
    }
    m_isStarting = false;
    // Input opens before the turn is given out, and the bot is asked only once the turn is set.
    head->Block(false);
    head->SetTurn(head->turn);
    head->PlayBot();
}

host::Routine backgamon_NutCreator::fillLine(backgamon_line* line) {
    backgamon_manager* head = backgamon_manager::head;
    // A copy, because the routine pauses between checkers and the line's own list may change
    // meanwhile.
    const auto checkers = line->nuts;
    line->SetNutPositionsSpace();
    for (size_t slot = 0; slot < checkers.size(); ++slot) {
        checkers[slot]->SlideTo(*line, int(slot), host::Ease::OutCirc);
        head->PlaySound(head->movenut_sound);
        co_await host::seconds(0.1);
    }
}
