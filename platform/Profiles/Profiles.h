#pragma once

#include "Core/Records/Api/Account.h"
#include "Core/Records/Model/Profile.h"
#include "platform/Accounts/Accounts.h"
#include "platform/Economy/Market.h"
#include "platform/Pictures/Pictures.h"

namespace platform {

//! Reading users and editing one's own record, settings and picture.
class Profiles {
public:
    Profiles(Server& server, Accounts& accounts, Market& market, Pictures& pictures);

private:
    using ProfilePictureItem = Velk::Model::Profile::ProfilePictureItem;

    User getMe(const Call& call) { return m_accounts.ownView(call.user); }
    User getUser(const Call& call);
    User lookUp(const Call& call);
    User updateMe(const Call& call, const UpdateMeRequest& body);
    User updateSettings(const Call& call, const UpdateSettingsRequest& body);
    void addSession(const Call& call, const AddSessionV2Request& body);
    QList<ProfilePictureItem> getGallery(const Call& call) const { return galleryOf(call.user); }
    User upload(const Call& call);

    QList<ProfilePictureItem> galleryOf(int user) const;

    Accounts& m_accounts;
    Market& m_market;
    Pictures& m_pictures;
};

} // namespace platform
