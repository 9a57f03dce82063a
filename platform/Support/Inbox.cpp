#include "platform/Support/Inbox.h"

#include "platform/Pictures/Paths.h"

using namespace Qt::StringLiterals;

namespace platform {

using namespace Velk::Model::Inbox;

//! Kinds of messages. The app shows the first and the last two as banners when it starts, and lists all but
//! the last two.
enum Category {
    General = 0,
    News = 1,
    Gift = 2,
    Season = 3,
    People = 4,
    Answer = 5,
    LotteryBanner = 10,
    ShopBanner = 11
};
//! Kinds of content blocks.
enum Block { TextBlock = 1, LinkBlock = 2, PictureBlock = 3, BannerBlock = 4 };

static bool isBanner(int category) {
    return category == General || category == LotteryBanner || category == ShopBanner;
}

Inbox::Inbox(Server& server) : m_server(server) {
    server.store.keep(u"inbox"_s, m_state);
    server.routes.get(u"/api/v2/inbox"_s, this, &Inbox::getAll);
    server.routes.get(u"/api/v2/inbox/{id}"_s, this, &Inbox::getOne);
}

QList<InboxItemDto> Inbox::itemsFor(int user) const {
    const DateTime today = m_server.clock.now().dayStart();
    const auto banner = [](const QString& name) { return picturePath(u"banners/"_s + name); };
    QList<InboxItemDto> items = {
        {.id = 1,
         .title = u"به ولک خوش آمدی"_s,
         .category = News,
         .description = u"از اینجا شروع کن: چند نکته برای روزهای نخست"_s,
         .createdAt = today.addDays(-6),
         .listItem = {{.type = TextBlock,
                       .value =
                           u"هر روز به تقویم جایزه سر بزن، گردونه را بچرخان و با دوستانت بازی کن."_s},
                      {.type = PictureBlock, .value = banner(u"mensch"_s)},
                      {.type = LinkBlock,
                       .value = u"راهنمای بازی‌ها"_s,
                       .link = u"https://velk.example/help"_s}}},
        {.id = 2,
         .title = u"میز تازه‌ی تخته نرد"_s,
         .category = News,
         .description = u"تخته و مهره‌ها از نو کشیده شده‌اند"_s,
         .createdAt = today.addDays(-3),
         .listItem = {{.type = PictureBlock, .value = banner(u"backgammon"_s)},
                      {.type = TextBlock, .value = u"امیدواریم خوشت بیاید. نظرت را برای ما بنویس."_s}}},
        {.id = 3,
         .title = u"جایزه‌ی دعوت از دوستان"_s,
         .category = People,
         .description = u"برای هر دوستی که بازی کند ۱٬۰۰۰ سکه بگیر"_s,
         .createdAt = today.addDays(-1),
         .listItem = {{.type = TextBlock,
                       .value = u"کد معرف خود را از صفحه‌ی دعوت بفرست."_s}}},
        {.id = 4,
         .title = u"جام بزرگ ماه"_s,
         .category = LotteryBanner,
         .description = u"با هر برد بلیت بگیر"_s,
         .createdAt = today.addDays(-2),
         .listItem = {{.type = PictureBlock, .value = banner(u"backgammon"_s), .link = u"7"_s}}},
        {.id = 5,
         .title = u"پیشنهاد ویژه"_s,
         .category = ShopBanner,
         .description = u"بسته‌ی نوروزی با نیم بها"_s,
         .createdAt = today.addDays(-1),
         .listItem = {{.type = PictureBlock,
                       .value = picturePath(u"parts/chest"_s),
                       .link = u"seg_nowruz"_s}}},
        {.id = 6,
         .title = u"اونو با میز تازه"_s,
         .category = General,
         .description = u"با دوستان دور هم اونو بازی کن"_s,
         .createdAt = today.addDays(-4),
         .listItem = {{.type = PictureBlock, .value = banner(u"uno"_s)},
                      {.type = TextBlock, .value = u"یک دست با دوستانت بازی کن."_s}}},
        {.id = 7,
         .title = u"هدیه‌ی آغاز"_s,
         .category = Gift,
         .description = u"هزار سکه برای شروع به کیفت رسید"_s,
         .createdAt = today.addDays(-5),
         .listItem = {{.type = BannerBlock, .value = banner(u"hokm"_s)},
                      {.type = TextBlock,
                       .value = u"با این سکه‌ها یک دست حکم بازی کن."_s}}},
        {.id = 8,
         .title = u"فصل تازه شروع شد"_s,
         .category = Season,
         .description = u"رتبه‌ها از نو حساب می‌شوند"_s,
         .createdAt = today.addDays(-7),
         .listItem = {{.type = TextBlock, .value = u"از همین امروز بازی کن و بالا برو."_s}}},
        {.id = 9,
         .title = u"پشتیبانی همیشه همراه توست"_s,
         .category = Answer,
         .description = u"هر وقت سؤالی داشتی بنویس"_s,
         .createdAt = today.addDays(-8),
         .listItem =
             {{.type = TextBlock,
               .value =
                   u"از بخش پشتیبانی پیام بده؛ زود پاسخ می‌دهیم."_s}}},
    };
    if (!m_server.settings.hasBanners)
        items.removeIf([](const InboxItemDto& item) { return isBanner(item.category); });
    for (InboxItemDto& item : items)
        item.isRead = std::any_of(m_state.read.begin(), m_state.read.end(), [&](const ReadItem& read) {
            return read.userId == user && read.itemId == item.id;
        });
    return items;
}

QList<InboxItemDto> Inbox::getAll(const Call& call) const {
    QList<InboxItemDto> items = itemsFor(call.user);
    for (InboxItemDto& item : items)
        item.listItem = {};
    return items;
}

InboxItemDto Inbox::getOne(const Call& call) {
    for (InboxItemDto& item : itemsFor(call.user)) {
        if (item.id != call.id()) continue;
        if (!std::exchange(item.isRead, true)) m_state.read.append({.userId = call.user, .itemId = item.id});
        return item;
    }
    throw Refusal{404, 0, u"پیام پیدا نشد."_s};
}

} // namespace platform
