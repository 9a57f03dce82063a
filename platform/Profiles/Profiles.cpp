#include "platform/Profiles/Profiles.h"

#include "Core/Records/Text.h"
#include "platform/Pictures/Paths.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace platform {

using namespace Velk::Model::Profile;

Profiles::Profiles(Server& server, Accounts& accounts, Market& market, Pictures& pictures)
    : m_accounts(accounts), m_market(market), m_pictures(pictures) {
    const QString users = u"/api/v2/users"_s;
    server.routes.setBadRequestCode(users, ProfilePictureErrorCodes::UpdateFailed);
    server.routes.get(users + u"/me"_s, this, &Profiles::getMe);
    server.routes.put(users + u"/me"_s, this, &Profiles::updateMe);
    server.routes.put(users + u"/me/settings"_s, this, &Profiles::updateSettings);
    server.routes.post(users + u"/me/sessions"_s, this, &Profiles::addSession);
    server.routes.get(users + u"/me/profile-pictures"_s, this, &Profiles::getGallery);
    server.routes.get(users + u"/lookup"_s, this, &Profiles::lookUp);
    server.routes.get(users + u"/{id}"_s, this, &Profiles::getUser);
    server.routes.post(u"/api/User/ProfileImageUpload"_s, this, &Profiles::upload);
}

User Profiles::getUser(const Call& call) {
    const int id = call.id<int>();
    return id == call.user ? m_accounts.ownView(id) : m_accounts.publicView(id);
}

User Profiles::lookUp(const Call& call) {
    const std::optional<qint64> id = call.number(u"id"_s);
    const QString username = call.text(u"username"_s), name = call.text(u"name"_s);
    const Account* found = m_accounts.findIf([&](const Account& account) {
        return (id || !username.isEmpty() || !name.isEmpty()) && (!id || account.id == *id) &&
               (username.isEmpty() || account.user.Username.compare(username, Qt::CaseInsensitive) == 0) &&
               (name.isEmpty() || account.user.Name == name);
    });
    if (!found) throw Refusal{404, 0, u"کاربر پیدا نشد."_s};
    return m_accounts.publicView(found->id);
}

static QString cleanPath(QString path) {
    path.replace(u'\\', u'/');
    while (path.startsWith(u'/'))
        path.remove(0, 1);
    return path;
}

User Profiles::updateMe(const Call& call, const UpdateMeRequest& body) {
    using namespace ProfilePictureErrorCodes;
    static const QRegularExpression usernamePattern(u"^[A-Za-z0-9_.]{3,32}$"_s);

    User user = m_accounts.get(call.user).user;
    if (!body.username.isNull() && body.username != user.Username) {
        if (!usernamePattern.match(body.username).hasMatch())
            throw Refusal{400, UpdateFailed, u"نام کاربری نامعتبر است."_s};
        const bool isTaken = m_accounts.findIf([&](const Account& other) {
            return other.id != call.user &&
                   other.user.Username.compare(body.username, Qt::CaseInsensitive) == 0;
        });
        if (isTaken) throw Refusal{409, UsernameTaken, u"این نام کاربری قبلاً گرفته شده است."_s};
        user.Username = body.username;
    }
    if (body.name.size() > records::LongestName || body.description.size() > records::LongestBio ||
        body.gender > 2)
        throw Refusal{400, UpdateFailed, u"اطلاعات نامعتبر است."_s};
    if (!body.name.isNull()) user.Name = body.name;
    if (!body.description.isNull()) user.Description = body.description;
    if (body.gender) user.Gender = body.gender;
    if (body.birthDate) user.BirthDate = body.birthDate;

    const QList<ProfilePictureItem> gallery = galleryOf(call.user);
    const auto wear = [&](auto isWanted) {
        const auto picture = std::find_if(gallery.begin(), gallery.end(), isWanted);
        if (picture == gallery.end())
            throw Refusal{404, UnknownOrInactive, u"این تصویر دیگر در دسترس نیست."_s};
        if (!picture->owned) throw Refusal{403, NotOwned, u"ابتدا این تصویر را بخرید."_s};
        user.Avatar = picture->imageUrl;
    };
    if (!body.avatar.isEmpty() && cleanPath(body.avatar) != user.Avatar)
        wear([path = cleanPath(body.avatar)](const auto& picture) { return picture.imageUrl == path; });
    if (body.profilePictureId)
        wear([id = *body.profilePictureId](const auto& picture) { return picture.id == id; });

    m_accounts.get(call.user).user = user;
    return m_accounts.ownView(call.user);
}

User Profiles::updateSettings(const Call& call, const UpdateSettingsRequest& body) {
    User& user = m_accounts.get(call.user).user;
    if (body.soundEffect) user.SoundEffect = body.soundEffect;
    if (body.music) user.Music = body.music;
    return m_accounts.ownView(call.user);
}

void Profiles::addSession(const Call& call, const AddSessionV2Request& body) {
    if (body.bundleVersionCode) m_accounts.get(call.user).user.BundleVersionCode = body.bundleVersionCode;
}

QList<ProfilePictureItem> Profiles::galleryOf(int user) const {
    QList<ProfilePictureItem> gallery;
    static const QStringList names = {
        u"آرش"_s,   u"رویا"_s,  u"نرگس"_s, u"بابابزرگ"_s,    u"کوچولو"_s, u"سامان"_s,
        u"شیرین"_s, u"بهرام"_s, u"آوا"_s,  u"بی‌بی"_s, u"ملوس"_s,   u"یوزپلنگ"_s,
    };
    for (int id = 1; id <= names.size(); ++id) {
        ProfilePictureItem item{.id = id, .name = names[id - 1]};
        item.imageUrl = portraitPath(id);
        item.displayOrder = id;
        item.owned = true;
        for (const ContentShopItemV2Dto& offer : Market::contentItems()) {
            if (offer.iconImage != item.imageUrl) continue;
            item.inMarket = true;
            item.owned = m_market.owns(user, offer.id);
            item.contentShopItemId = offer.id;
            item.mainUnitId = offer.mainUnitId;
            item.basePrice = offer.basePrice;
        }
        if (id != SupportPortrait || item.owned) gallery.append(item);
    }
    return gallery;
}

User Profiles::upload(const Call& call) {
    const QString path = m_pictures.keepUpload(call.user, call);
    m_accounts.get(call.user).user.Avatar = path;
    return m_accounts.ownView(call.user);
}

} // namespace platform
