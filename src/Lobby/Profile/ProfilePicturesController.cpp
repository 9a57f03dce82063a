/*
 * Keeps the gallery's items and the equipped picture in step with the server, one operation at a
 * time. Each load, purchase or equip calls begin(), which cancels the one before and hands out a
 * token; the operation checks it after its request and stops if it has been replaced. A successful
 * purchase refreshes the wallet and then reloads the gallery, while equipping refreshes the user's
 * picture. Listeners learn the results by signals. IsBusy, ActingId and _mutationInFlight describe
 * the running operation and are reset through release().
 */
#include "ProfilePicturesController.h"

#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Network/Api/WebApiClient/AccountChange.h"
#include "Network/Api/WebApiClient/ProfilePicturesApi.h"
#include "Network/Api/WebApiClient/UserApi.h"
#include "Network/Api/WebApiClient/VelkApi.h"
#include "ProfilePicturesErrorParser.h"
#include "Storage/FileManagerController.h"

#include <algorithm>

using namespace Velk::Model::Profile;

static std::shared_ptr<User> currentUser() {
    const VelkManager* root = VelkManager::Instance();
    return root && root->userData ? root->userData->user : nullptr;
}

void ProfilePicturesController::onCreated() {
    if (VelkManager* root = VelkManager::Instance()) _api = std::make_shared<ProfilePicturesApi>(root);
    if (const auto user = currentUser()) EquippedAvatar = user->Avatar;
    connect(&AccountChange::instance(), &AccountChange::happened, this, [this] {
        Items.clear();
        // HasLoaded falls with the items, so the list view does not build tiles from the former
        // account.
        HasLoaded = false;
        EquippedId = 0;
        EquippedAvatar.clear();
    });
}

void ProfilePicturesController::onShown() { host::detach(LoadAsync(), QStringLiteral("profile pictures")); }

void ProfilePicturesController::onHidden() {
    CancelPending();
    // A cancelled operation no longer resets the busy state itself, so it is done here.
    release();
}

void ProfilePicturesController::onPause(bool paused) {
    if (!paused && isShown()) host::detach(LoadAsync(), QStringLiteral("profile pictures"));
}

// One operation at a time

void ProfilePicturesController::CancelPending() {
    if (auto pending = std::exchange(_cts, std::nullopt)) pending->cancel();
}

host::CancellationToken ProfilePicturesController::begin(int actingId) {
    CancelPending();
    _cts.emplace();
    // begin(0) marks a load, begin(7) a purchase or equip of picture 7.
    _mutationInFlight = actingId > 0;
    ActingId = actingId;
    IsBusy = true;
    emit stateChanged();
    return _cts->token();
}

void ProfilePicturesController::release() {
    _mutationInFlight = false;
    ActingId = 0;
    IsBusy = false;
    emit stateChanged();
}

void ProfilePicturesController::end(const host::CancellationToken& token) {
    // What has replaced this operation goes on
    if (!token.isCancelled()) release();
}

// Loading

QCoro::Task<> ProfilePicturesController::LoadAsync() {
    if (!_api) co_return;
    const host::CancellationToken token = begin(0);
    const auto result = co_await whileAlive(this, _api->GetGalleryAsync(token));
    // No end() here: a newer begin() or onHidden() has already set the busy state.
    if (token.isCancelled()) co_return;
    if (isShown()) {
        if (result.IsSuccess()) {
            applyState(result.Value());
            tellLoaded();
        } else {
            HandleFailure(result);
        }
    }
    end(token);
}

void ProfilePicturesController::applyState(const QList<Item>& items) {
    Items = items;
    // An id of 0 has to go, since EquippedId and ActingId use it for none.
    Items.removeIf([](const Item& item) { return item.id == 0; }); // null in the answer
    ProfilePictureSort::Apply(Items);
    HasLoaded = true;
    // Must come before findEquipped(), which compares the items with EquippedAvatar.
    if (const auto user = currentUser()) EquippedAvatar = user->Avatar;
    findEquipped();
    m_isEmpty = Items.isEmpty();
    m_isUnavailable = false;
    emit stateChanged();
}

void ProfilePicturesController::findEquipped() {
    const auto found = std::find_if(Items.begin(), Items.end(),
                                    [this](const Item& item) { return item.IsEquipped(EquippedAvatar); });
    EquippedId = found == Items.end() ? 0 : found->id;
}

void ProfilePicturesController::tellLoaded() {
    emit OnStateLoaded();
    if (Items.isEmpty()) emit OnCatalogEmpty();
}

const ProfilePicturesController::Item* ProfilePicturesController::FindItem(int id) const {
    const auto found =
        std::find_if(Items.begin(), Items.end(), [id](const Item& item) { return item.id == id; });
    return found == Items.end() ? nullptr : &*found;
}

bool ProfilePicturesController::CanPurchase(int id) const {
    const Item* item = FindItem(id);
    return item && item->CanPurchase();
}

bool ProfilePicturesController::CanEquip(int id) const {
    const Item* item = FindItem(id);
    return item && item->owned && !item->IsEquipped(EquippedAvatar);
}

// Buying and wearing

QCoro::Task<> ProfilePicturesController::PurchaseAsync(int id) {
    // Refused while a load runs too, because IsBusy covers both. The dereferences below rely on
    // CanPurchase() for the item and its shop id.
    if (!_api || !CanPurchase(id) || _mutationInFlight || IsBusy) co_return;
    const int shopItem = *FindItem(id)->contentShopItemId;
    const host::CancellationToken token = begin(id);
    const auto result = co_await whileAlive(this, _api->PurchaseAsync(shopItem, token));
    if (token.isCancelled()) co_return;
    if (!result.IsSuccess()) {
        HandleFailure(result);
        // The reload takes over with its own begin() and end(), so this token needs no end().
        if (ProfilePicturesErrorParser::ShouldRefreshGallery(result)) co_return co_await LoadAsync();
    } else if (!result.Value() || result.Value()->state != ProfilePictureErrorCodes::PurchaseStateSuccess) {
        emit OnError(0, QStringLiteral("خرید کامل نشد."));
    } else {
        co_await RefreshMainUnitsAsync();
        if (token.isCancelled()) co_return;
        co_await LoadAsync();
        // LoadAsync() has cancelled this operation's token by its begin(), so being shown is the
        // test left here.
        if (isShown()) emit OnPurchased(id);
        co_return;
    }
    end(token);
}

QCoro::Task<> ProfilePicturesController::EquipAsync(int id) {
    const Item* item = FindItem(id);
    if (!_api || !item || !item->owned) co_return;
    if (item->IsEquipped(EquippedAvatar)) {
        emit OnEquipped(id);
        co_return;
    }
    if (_mutationInFlight || IsBusy) co_return;
    const host::CancellationToken token = begin(id);
    const auto result = co_await whileAlive(this, _api->EquipAsync(id, token));
    if (token.isCancelled()) co_return;
    if (result.IsSuccess()) {
        co_await RefreshMeAvatarAsync();
        if (token.isCancelled()) co_return;
        // The user's record may lag behind
        item = FindItem(id);
        // The item is looked up again because Items may have changed during the waits. If the
        // refreshed record still names the old picture, the new one is put on locally.
        if (item && !item->imageUrl.isEmpty() && !item->IsEquipped(EquippedAvatar)) wear(item->imageUrl);
        findEquipped();
        // Ends first, so that listeners find the controller idle.
        end(token);
        emit OnEquipped(id);
        tellLoaded();
        co_return;
    }
    HandleFailure(result);
    if (ProfilePicturesErrorParser::IsNotOwned(result) ||
        ProfilePicturesErrorParser::ShouldRefreshGallery(result))
        co_return co_await LoadAsync();
    end(token);
}

QCoro::Task<> ProfilePicturesController::SelectAsync(int id) {
    const Item* item = FindItem(id);
    if (!item) co_return;
    if (item->IsEquipped(EquippedAvatar)) { // also one that was given, not bought
        emit OnEquipped(id);
        co_return;
    }
    // A successful purchase reloads Items, so EquipAsync() can find the picture owned. After a
    // refusal as already bought, the reload can do the same. Otherwise the picture is still not
    // owned and EquipAsync() returns without a request.
    if (item->CanPurchase()) co_await PurchaseAsync(id);
    co_await EquipAsync(id);
}

// Changes the controller, the shared record and its saved file together; with nobody signed in,
// only the first.
void ProfilePicturesController::wear(const QString& avatar) {
    EquippedAvatar = avatar;
    const auto user = currentUser();
    if (!user) return;
    user->Avatar = avatar;
    if (const auto& files = VelkManager::Instance()->fileManagerController)
        files->fileManager->SaveUserOnFile(user);
}

QCoro::Task<> ProfilePicturesController::RefreshMeAvatarAsync() {
    const VelkManager* root = VelkManager::Instance();
    if (!currentUser() || !root->userApi) co_return;
    const auto fresh = co_await whileAlive(this, root->userApi->GetMeAsync());
    if (fresh && !fresh->Avatar.isEmpty()) wear(fresh->Avatar);
}

QCoro::Task<> ProfilePicturesController::RefreshMainUnitsAsync() {
    const VelkManager* root = VelkManager::Instance();
    const auto user = currentUser();
    if (!user || !root->velkApi) co_return;
    const auto units = co_await whileAlive(this, root->velkApi->GetUserMainUnits(user->Id));
    const auto now = currentUser(); // a refresh may have replaced the record
    // Ids are compared, not pointers: a renewed record of the same account still gets its wallet,
    // another account does not. Null units keep the old wallet.
    if (!units.isNull() && now && now->Id == user->Id) root->userData->userMainUnit = units;
}

// A failure with a server code only emits OnError. Without a code, or with an Auth failure,
// m_isUnavailable is set as well, until applyState() clears it. Items stay as they were, and a
// cancelled call says nothing.
void ProfilePicturesController::HandleFailure(const ApiOutcome& result) {
    if (result.ErrorKind() == ApiErrorKind::Cancelled) return;
    const auto code = ProfilePicturesErrorParser::GetErrorId(result);
    const bool isKnown = result.ErrorKind() != ApiErrorKind::Auth && code;
    if (!isKnown) {
        m_isUnavailable = true;
        emit stateChanged();
    }
    if (isKnown)
        emit OnError(*code, ProfilePicturesErrorParser::ToFa(*code));
    else if (result.ErrorKind() == ApiErrorKind::Auth || result.IsUnanswered())
        emit OnError(0, ProfilePicturesErrorParser::ToFa(result));
    else
        emit OnError(0, result.Error().isEmpty() ? QStringLiteral("Unknown error") : result.Error());
}
