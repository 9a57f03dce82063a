/*
 * Decides when to ask for a rating and records the answer in the local data. CheckShowRateUsPopup
 * starts a routine that waits for the menu's turn and then opens the first page; each answer
 * closes the popup or leads to the second page. Two saved values, rateUs and rateUsLaterCounter,
 * steer isDue from then on.
 */
#include "Lobby/Menu/RateUsPopup.h"

#include "Core/App/VelkManager.h"
#include "Domain/Market/StoreChannel.h"
#include "Domain/Market/StoreLog.h"
#include "Host/Scene/SceneObject.h"
#include "Lobby/Menu/MenuTurn.h"
#include "Storage/FileManagerController.h"
#include "UI/Pages/Neighbours.h"

static LocalData& localData() { return VelkManager::Instance()->userData->localData; }

static void save() {
    VelkManager::Instance()->fileManagerController->fileManager->SaveLocalDataOnFile(localData());
}

void RateUsPopup::show(Page page) {
    if (m_page == page) return;
    m_page = page;
    emit changed();
}

bool RateUsPopup::isDue(const LocalData& local) {
    // Put off 0, 1 or 2 times, it needs more than 6, 13 or 32 games, so it comes at 7, 14 or 33. A
    // counter of -1 makes `next` 0, which means never again.
    const qint64 next = qint64(local.rateUsLaterCounter) + 1;
    return next != 0 && !local.rateUs && next * next * next + 5 < local.rateUsGamePlayedCounter;
}

void RateUsPopup::CheckShowRateUsPopup() {
    const VelkManager* root = VelkManager::Instance();
    // Ends an earlier wait, so that two never stand in the row.
    m_waiting.stop();
    if (root && root->userData && isDue(root->userData->localData)) m_waiting = startRoutine(askInTurn());
}

host::Routine RateUsPopup::askInTurn() {
    const MenuTurn turn(MenuTurn::Rating);
    co_await turn.comes(0.5);
    // Checked again because the local data may have changed during the wait.
    if (isDue(localData())) show(Asking);
}

void RateUsPopup::putOff() {
    ++localData().rateUsLaterCounter;
    save();
    show(Closed);
}

void RateUsPopup::decline() {
    localData().rateUsLaterCounter = -1;
    save();
    show(Closed);
}

void RateUsPopup::AskFeelingYesButtonClick() {
    const IStoreChannel& channel = StoreChannelManager::Current();
    // Where rating is unsupported nothing is saved, so the question stays due.
    show(channel.SupportsRateComment() ? Inviting : Closed);
    if (!channel.SupportsRateComment())
        StoreLog::Warning("RateUsPopup: rate unsupported on " + channel.DisplayName() +
                          "; not marking rateUs.");
}

void RateUsPopup::AskFeelingNoButtonClick() {
    decline();
    if (uiManager->postCommentPanel)
        host::SceneObject::instantiate(*uiManager->postCommentPanel, object()->parentItem());
    else
        neighbours::tellMissing();
}

void RateUsPopup::MoveToMarketYesButtonClick() {
    show(Closed);
    IStoreChannel& channel = StoreChannelManager::Current();
    if (!channel.SupportsRateComment()) {
        StoreLog::Warning("RateUsPopup: rate unsupported on " + channel.DisplayName() + ".");
        return;
    }
    if (channel.OpenRatePage() != StoreChannelActionResult::Success) {
        StoreLog::Warning("RateUsPopup: OpenRatePage failed on " + channel.DisplayName() +
                          "; rateUs not marked.");
        return;
    }
    // Set only once the page has opened; after a failure the question can come back.
    localData().rateUs = true;
    save();
}
