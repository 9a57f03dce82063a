/*
 * Turns a click on a card into a play. The seat and then the rules model must accept the card
 * before the table changes; only then is it laid down and the game moved on.
 */
#include "Games/Spades/SpadesCard.h"

#include "Games/Kit/Cards/CardTrick.h"
#include "Games/Spades/SpadesManager.h"
#include "Games/Spades/SpadesPlayers.h"

#include <QLineF>

void SpadesCard::Move() {
    constexpr double speed = 4; // of its own widths, each second
    const SpadesManager& head = *SpadesManager::_head;
    if (!head.server) return;
    const CardPose target = head.trick->PoseOf(*this, head.server->PassoreCards[size_t(number)].owner, 0);
    // Measured in card widths, so a way of 8 widths takes 8 / 4 = 2 seconds at any card size.
    const double way = QLineF(Pose().middle, target.middle).length() / object()->width();
    FlyTo(target, way / speed, host::Ease::Linear);
}

void SpadesCard::OnClick() {
    SpadesManager& head = *SpadesManager::_head;
    if (!hand || !head.server) return;
    SpadesPlayers& owner = head.Player(head.server->PassoreCards[size_t(number)].owner);
    if (!owner.MayPlay(this) || !head.server->PlayCard(number)) return;
    head.PutOnTable(*this, owner);
    head.MovePlayerNext();
}
