/*
 * Sends a click where it belongs: to the passing of cards while the holder has still to pass,
 * otherwise onto the table if the card is legal, and then to the rules model, whose result drives
 * the next turn.
 */
#include "Games/BeDel/BedelCard.h"

#include "Games/BeDel/BeDelManager.h"
#include "Games/BeDel/BedelPlayer.h"
#include "Games/BeDel/BedelRotationPlayersCard.h"
#include "Games/Kit/Cards/CardHand.h"

void BedelCard::OnClick() {
    if (!hand) return;
    BeDelManager& head = *BeDelManager::_head;
    BedelPlayer& holder = head.Player(head.server->Cards[size_t(number)].Myplayer->index);
    if (!holder.Isgived()) return head.rotationcard->Choose(*this);
    if (!holder.MayPlay(this)) return;
    head.PutOnTable(*this, holder);
    head.UpdateData(head.server->table.PutCardOnTable(number));
}
