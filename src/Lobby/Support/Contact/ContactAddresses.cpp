/*
 * Opens a contact address or a link made from it through the device's links, or shows a toast when
 * the address is empty.
 */
#include "Lobby/Support/Contact/ContactAddresses.h"

#include "Core/Device/AppDevice.h"
#include "UI/Popups/PopupManager.h"

void ContactAddresses::open(QLatin1StringView address, const QString& link) {
    if (address.isEmpty())
        PopupManager::Instance()->ShowInfoToast(
            QStringLiteral(
                "این نشانی هنوز راه‌اندازی نشده. در گفتگوی پشتیبانی برایمان بنویس."),
            3);
    else
        appDevice().links->open(link.isEmpty() ? QString(address) : link);
}
