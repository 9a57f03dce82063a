#include "Games/Mafia/Opening/Mafia_SetPlayersRole.h"

#include "Games/Mafia/MafiaUIGameManager.h"
#include "Games/Mafia/Narrator/MafiaNarratorSoundManager.h"
#include "Games/Mafia/Seats/MafiaUIPlayer.h"
#include "Host/Motion/Tween.h"

static constexpr double CardTurnTime = 0.5;

void Mafia_SetPlayersRole::Open() {
    if (DeActiveOnce || IsAnimationDone) return;
    object()->setActive(true);
    startRoutine(PlayShowCard());
}

void Mafia_SetPlayersRole::FillRoleDataOnUI() {
    const MafiaUIPlayer* owner = MafiaUIGameManager::head->ownerPlayer;
    MafiaUIOwnerCard* OwnerCard = nullptr;
    if (!owner || !owner->roleData || !take(OwnerCard)) return;
    OwnerCard->GetPlayerRole(int(owner->roleData->role));
    set(roleHeadIcon, owner->roleData->icon);
}

host::Routine Mafia_SetPlayersRole::PlayShowCard() {
    MafiaUIGameManager::head->narrator->PlayWellComeToGame();
    FillRoleDataOnUI();
    co_await host::seconds(0.5);

    host::Sequence deal = host::tween::sequence(this);
    int dealt = 0;
    const auto cards = PlayersCard ? PlayersCard->childItems() : QList<QQuickItem*>();
    for (QQuickItem* card : cards) {
        const QVariant target = card->property("target");
        if (target.isValid())
            deal.insert(dealt++ * moveStagger, host::tween::move(card, target.toPointF(), moveDuration));
    }
    co_await deal.start();
    co_await host::seconds(1);

    if (m_ownCard && m_ownCard->parentItem()) {
        const double middle = (m_ownCard->parentItem()->width() - m_ownCard->width()) / 2;
        host::tween::moveX(m_ownCard, middle, 1.5).ease(host::Ease::InOutBack);
    }
    IsAnimationDone = true;
    co_await host::seconds(0.5);
    tabCardButton = true;
    setRolesText = false;
    emit changed();
}

void Mafia_SetPlayersRole::EndFirstShowRole() {
    if (std::exchange(DeActiveOnce, true)) return;
    object()->setActive(false);
}

void MafiaUIOwnerCard::GetPlayerRole(int role) {
    const auto* record = MafiaUIGameManager::head->RoleRecord(MafiaRolesData::PlayerRole(role));
    if (!record) return;
    RoleName = record->displayName;
    RoleIcon = record->icon;
    Back_Discription = record->description;
    FrontCard = record->cardPicture;
    emit changed();
}

void MafiaUIOwnerCard::TabCard() {
    if (inProccess || !cardTransform) return;
    inProccess = true;
    host::tween::rotate(cardTransform, 90, CardTurnTime, host::Axis::Y).owner(this).onComplete([this] {
        set(m_isTurned, !m_isTurned);
        host::tween::rotate(cardTransform, 0, CardTurnTime, host::Axis::Y).owner(this).onComplete([this] {
            inProccess = false;
        });
    });
}
