#include "Games/Uno/Cards/uno_card.h"

#include "Games/Kit/Cards/CardHand.h"
#include "Games/Uno/Cards/uno_table.h"
#include "Games/Uno/uno_manager.h"
#include "Games/Uno/uno_network.h"
#include "Games/Uno/uno_player.h"

using uno::manager;

QString uno_card::FaceOf(int number) {
    static constexpr const char* colours[] = {"yellow", "blue", "red", "green"};
    static constexpr const char* deeds[] = {"reverse", "skip", "draw2"};
    const int value = Modes::ValueOf(number);
    if (value >= 13) return value == 13 ? QStringLiteral("uno/wild") : QStringLiteral("uno/wild-draw4");
    return QStringLiteral("uno/%1-%2")
        .arg(QLatin1String(colours[int(Modes::ColorOf(number))]),
             value > 9 ? QString::fromLatin1(deeds[value - 10]) : QString::number(value));
}

void uno_card::MoveCard(bool IsPlayerAct) {
    if (IsPlayerAct && (!myPlayer || myPlayer->index != manager().Turn)) {
        if (hand) hand->TakeBack();
        return;
    }
    if (!manager().isOnline())
        MoveCardToTable(IsPlayerAct);
    else if (isWild())
        manager().table->AskForColor(this);
    else
        manager().network->SendMoveCard(number);
}

void uno_card::MoveCardToTable(bool IsPlayerAct) {
    manager().Present(manager().table->Fetch(*this),
                      [this, IsPlayerAct] { manager().table->SendCardOnTable(this, IsPlayerAct); });
}

void uno_card::CardActive(bool activity) {
    active = activity;
    if (hand && hand->own) set(veiled, !activity);
}

void uno_card::ShowColorIcon(int color) {
    if (isWild() && (color == -1 || Modes::IsColor(color))) set(ColorIcon, color);
}
