/*
 * Turns the controller's items into tiles for QML and passes the user's choice back to it. While
 * shown it listens to the controller, and a finished load or equip rebuilds the tiles and drops
 * the selection. select() only changes the preview; confirm() goes to take() directly for an owned
 * or worn picture and through a purchase dialog for one on sale. take() then runs SelectAsync(),
 * with _isProcessing blocking further choices until it ends.
 */
#include "ProfilePicturesListView.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "UI/Popups/PopupManager.h"

#include <QLocale>

using namespace Velk::Model::Profile;

//! A record that makes a portrait show a picture.
static std::shared_ptr<User> modelOf(const QString& avatar) {
    auto user = std::make_shared<User>();
    user->Id = avatar.isEmpty() ? 0 : 1; // nobody, and so the picture of those without one
    user->Avatar = avatar;
    return user;
}

// Groups digits the English way whatever the device's locale: 12500 becomes 12,500.
static QString priceText(qint64 price) { return QLocale(QLocale::English).toString(price); }

void ProfilePicturesListView::onShown() {
    const VelkManager* root = VelkManager::Instance();
    if (root && root->userData && root->userData->user) m_userName = root->userData->user->Name;
    emit changed();
    if (!controller) controller = object()->componentInParents<ProfilePicturesController>(true);
    if (!controller) return;
    connect(controller, &ProfilePicturesController::OnStateLoaded, this, &ProfilePicturesListView::rebuild);
    connect(controller, &ProfilePicturesController::OnEquipped, this, &ProfilePicturesListView::rebuild);
    connect(controller, &ProfilePicturesController::OnError, this, [](int, const QString& message) {
        if (!message.isEmpty()) PopupManager::Instance()->ShowToast(message, 2);
    });
    // Items kept from an earlier showing appear at once; a later load replaces them through
    // OnStateLoaded.
    if (controller->HasLoaded) return rebuild();
    // Nothing is loaded, as after a change of account, so old tiles must not stay in view.
    m_tiles.clear();
    m_count.clear();
    resetSelection();
}

void ProfilePicturesListView::onHidden() {
    // onShown() connects anew each time, so connections left here would double its rebuilds and
    // toasts.
    if (controller) controller->disconnect(this);
}

QString ProfilePicturesListView::CurrentAvatar() const {
    // The controller's value wins; the user's record serves until it has one.
    if (controller && !controller->EquippedAvatar.isEmpty()) return controller->EquippedAvatar;
    const VelkManager* root = VelkManager::Instance();
    return root && root->userData && root->userData->user ? root->userData->user->Avatar : QString();
}

void ProfilePicturesListView::rebuild() {
    const QString avatar = CurrentAvatar();
    m_tiles.clear();
    int owned = 0;
    for (const ProfilePictureItem& item : std::as_const(controller->Items)) {
        // Adds 0 or 1; 3 owned pictures out of 20 give "3/20".
        owned += item.owned;
        const bool hasPrice = item.CanPurchase() && item.basePrice;
        m_tiles.append(QVariantMap{
            {"id", item.id},
            {"name", item.name},
            {"user", QVariant::fromValue(modelOf(item.imageUrl))},
            {"owned", item.owned},
            {"equipped", item.IsEquipped(avatar)},
            {"price", hasPrice ? priceText(*item.basePrice) : QString()},
            {"isGem", item.mainUnitId == ProfilePictureMainUnits::Gem},
        });
    }
    m_count = QStringLiteral("%1/%2").arg(owned).arg(m_tiles.size());
    resetSelection();
}

void ProfilePicturesListView::resetSelection() {
    // 0 means no selection, so the preview falls back to the picture worn.
    m_selected = 0;
    show(CurrentAvatar());
    emit changed();
}

void ProfilePicturesListView::show(const QString& avatar) {
    m_preview = modelOf(avatar);
    emit previewed();
}

void ProfilePicturesListView::select(int id) {
    const ProfilePictureItem* item = controller ? controller->FindItem(id) : nullptr;
    if (!item || _isProcessing) return;
    m_selected = id;
    show(item->imageUrl);
    emit changed();
}

void ProfilePicturesListView::confirm() {
    const ProfilePictureItem* item = controller && canConfirm() ? controller->FindItem(m_selected) : nullptr;
    if (!item) return;
    // What is worn costs nothing, even if it was never bought
    if (item->owned || item->IsEquipped(CurrentAvatar())) return take(item->id);
    if (!item->CanPurchase()) return; // nobody sells it
    const QString unit =
        item->mainUnitId == ProfilePictureMainUnits::Gem ? QStringLiteral("الماس") : QStringLiteral("سکه");
    // The dialog captures the id, not the item pointer, which a load during the question would
    // invalidate.
    PopupManager::Instance()->ShowConfirm(
        QStringLiteral("تأیید خرید"),
        QStringLiteral("آیا مایل به خرید این عکس پروفایل به قیمت %1 %2 هستید؟")
            .arg(priceText(*item->basePrice), unit),
        {this, [this, id = item->id] { take(id); }}, {}, QStringLiteral("بله"), QStringLiteral("خیر"));
}

void ProfilePicturesListView::take(int id) {
    // Checked here because a dialog may be answered while another choice is being processed.
    if (_isProcessing) return;
    _isProcessing = true;
    emit changed();
    host::detach(process(id), QStringLiteral("profile picture"));
}

QCoro::Task<> ProfilePicturesListView::process(int id) {
    co_await whileAlive(this, controller->SelectAsync(id));
    // Reached after a failed request too: the controller tells of it by OnError and simply
    // returns.
    _isProcessing = false;
    emit changed();
}
