#pragma once

#include "Core/Records/Model/Profile.h"
#include "Host/Scene/SceneComponent.h"
#include "Host/Tasks/Cancellation.h"
#include "Network/Api/WebApi/ApiResult.h"

#include <QCoro/QCoroTask>

class ProfilePicturesApi;

//! The gallery of profile pictures: loads it whenever it is shown, buys pictures and puts them on. Afterwards
//! the signed-in user's picture and wallet are up to date here too.
//!
//! Purchases and changes of picture exclude each other; a load is never refused, and replaces what runs.
//! Nothing fails towards the caller: what goes wrong is told by OnError.
class ProfilePicturesController : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isBusy MEMBER IsBusy NOTIFY stateChanged)
    Q_PROPERTY(bool isEmpty MEMBER m_isEmpty NOTIFY stateChanged)
    //! The gallery could not be loaded.
    Q_PROPERTY(bool isUnavailable MEMBER m_isUnavailable NOTIFY stateChanged)

public:
    using Item = Velk::Model::Profile::ProfilePictureItem;
    using SceneComponent::SceneComponent;

    QCoro::Task<> LoadAsync();
    //! Buys a picture, with the coins or gems that it costs.
    QCoro::Task<> PurchaseAsync(int id);
    //! Puts on a picture that the user owns.
    QCoro::Task<> EquipAsync(int id);
    //! Puts on a picture, after buying it where that is needed.
    QCoro::Task<> SelectAsync(int id);

    bool CanPurchase(int id) const;
    bool CanEquip(int id) const;
    //! Null for an unknown id. Good until the next load.
    const Item* FindItem(int id) const;

    QList<Item> Items;
    bool HasLoaded = false, IsBusy = false;
    int ActingId = 0;   //!< the picture being bought or put on; 0 none
    int EquippedId = 0; //!< 0 when the user's picture is not in the gallery
    QString EquippedAvatar;

signals:
    void stateChanged();
    void OnStateLoaded();
    void OnCatalogEmpty();
    void OnPurchased(int id);
    void OnEquipped(int id);
    //! A text for the user; the code is the server's, or 0.
    void OnError(int code, const QString& message);

protected:
    void onCreated() override;
    void onShown() override;
    void onHidden() override;
    void onDestroyed() override { CancelPending(); }
    void onPause(bool paused) override;

private:
    //! Begins an operation: cancels the one before.
    host::CancellationToken begin(int actingId);
    void end(const host::CancellationToken& token);
    void release();
    void CancelPending();
    void applyState(const QList<Item>& items);
    void tellLoaded();
    void HandleFailure(const ApiOutcome& result);
    void wear(const QString& avatar);
    void findEquipped();
    QCoro::Task<> RefreshMeAvatarAsync();
    QCoro::Task<> RefreshMainUnitsAsync();

    std::shared_ptr<ProfilePicturesApi> _api;
    std::optional<host::CancellationSource> _cts;
    bool _mutationInFlight = false;
    bool m_isEmpty = false, m_isUnavailable = false;
};
