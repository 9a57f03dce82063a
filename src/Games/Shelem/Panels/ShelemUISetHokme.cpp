/*
 * Asks the user for the trump, sends the choice together with the actor and card kept from the
 * question, and shows the trump when RefreshHokme brings it.
 */
#include "Games/Shelem/Panels/ShelemUISetHokme.h"

#include "Games/Shelem/ShelemNetwork.h"
#include "Games/Shelem/ShelemUIManager.h"

using shelem::manager;

host::Tween ShelemUISetHokme::grow(double& size, double from, double to, double seconds) {
    return host::tween::value(this, from, to, seconds, [this, &size](double value) { set(size, value); });
}

void ShelemUISetHokme::ShowHokmePanel(int actor, int card) {
    actorId = actor;
    cardId = card;
    set(m_isChoosing, true);
    grow(m_choiceSize, m_choiceSize, 1, 0.5).ease(host::Ease::OutBack);
}

void ShelemUISetHokme::PickHokme(int value) {
    if (!m_isChoosing || !manager().IsOwnTurn() || value < 0 || value > int(CardType::Spades)) return;
    manager().network->PostToServer_PlayHokmeDeclaringCard(actorId, cardId, CardType(value));
}

void ShelemUISetHokme::RefreshHokme(CardType hokme) {
    // Played cards call this again with the same trump, which must not repeat the animation and
    // sound.
    if (icon == int(hokme)) return;
    set(icon, int(hokme));
    // A choice still growing would otherwise go on writing m_choiceSize after the reset.
    host::tween::kill(this);
    set(m_isChoosing, false);
    set(m_choiceSize, 0);
    set(m_iconSize, 0);
    // Grows from 0 to 3 in half a second, then settles at 1.
    host::tween::sequence(this).append(grow(m_iconSize, 0, 3, 0.5)).append(grow(m_iconSize, 3, 1, 0.3));
    manager().PlaySound(manager().showHokmeSound);
    manager().Owner()->SortCards();
}

void ShelemUISetHokme::ResetRound() {
    set(icon, -1);
    set(m_isChoosing, false);
}
