#include "Games/Spades/SpadesCard.h"

#include "Games/Spades/SpadesManager.h"
#include "Games/Spades/SpadesPlayers.h"

void SpadesCard::OnClick() {
    SpadesManager& head = *SpadesManager::_head;
    if (!hand || !head.server) return;
    SpadesPlayers& owner = head.Player(head.server->PassoreCards[size_t(number)].owner);
    if (!owner.MayPlay(this) || !head.server->PlayCard(number)) return;
    head.PutOnTable(*this, owner);
    head.MovePlayerNext();
}
