#include "platform/Accounts/Population.h"

#include "platform/Pictures/Paths.h"

#include <array>
#include <string_view>

using namespace Qt::StringLiterals;
using namespace std::string_view_literals;

namespace platform {

namespace {
struct Name {
    std::u16string_view persian;
    std::u16string_view latin;
};
} // namespace

static constexpr std::array WomenNames{
    Name{u"سارا", u"sara"},     Name{u"مریم", u"maryam"},   Name{u"زهرا", u"zahra"},
    Name{u"نگار", u"negar"},    Name{u"الهام", u"elham"},   Name{u"پریسا", u"parisa"},
    Name{u"شیرین", u"shirin"},  Name{u"مینا", u"mina"},     Name{u"نازنین", u"nazanin"},
    Name{u"لیلا", u"leila"},    Name{u"آیدا", u"aida"},     Name{u"هانیه", u"hanieh"},
    Name{u"مهسا", u"mahsa"},    Name{u"ستاره", u"setareh"}, Name{u"یاسمن", u"yasaman"},
    Name{u"رویا", u"roya"},     Name{u"ترانه", u"taraneh"}, Name{u"فرناز", u"farnaz"},
    Name{u"بهاره", u"bahareh"}, Name{u"گلناز", u"golnaz"},
};
static constexpr std::array MenNames{
    Name{u"علی", u"ali"},       Name{u"رضا", u"reza"},      Name{u"امیر", u"amir"},
    Name{u"محمد", u"mohammad"}, Name{u"حسین", u"hossein"},  Name{u"آرش", u"arash"},
    Name{u"کاوه", u"kaveh"},    Name{u"سینا", u"sina"},     Name{u"پویا", u"pouya"},
    Name{u"بهرام", u"bahram"},  Name{u"نیما", u"nima"},     Name{u"مهدی", u"mahdi"},
    Name{u"سامان", u"saman"},   Name{u"فرهاد", u"farhad"},  Name{u"کیان", u"kian"},
    Name{u"شهرام", u"shahram"}, Name{u"بابک", u"babak"},    Name{u"داریوش", u"dariush"},
    Name{u"یاشار", u"yashar"},  Name{u"سیاوش", u"siavash"},
};
static constexpr std::array FamilyNames{
    Name{u"احمدی", u"ahmadi"},   Name{u"محمدی", u"mohammadi"}, Name{u"کریمی", u"karimi"},
    Name{u"رضایی", u"rezaei"},   Name{u"موسوی", u"mousavi"},   Name{u"حسینی", u"hosseini"},
    Name{u"جعفری", u"jafari"},   Name{u"صادقی", u"sadeghi"},   Name{u"رحیمی", u"rahimi"},
    Name{u"قاسمی", u"ghasemi"},  Name{u"نوری", u"nouri"},      Name{u"شریفی", u"sharifi"},
    Name{u"یزدانی", u"yazdani"}, Name{u"طاهری", u"taheri"},    Name{u"بهرامی", u"bahrami"},
    Name{u"نجفی", u"najafi"},    Name{u"زمانی", u"zamani"},    Name{u"فرهادی", u"farhadi"},
};
static constexpr std::array Descriptions{
    u""sv,
    u"عاشق تخته نرد"sv,
    u"حکم فقط با یار خوب!"sv,
    u"شب‌ها آنلاینم"sv,
    u"برد و باخت مهم نیست، بازی مهم است"sv,
    u"منچ‌باز حرفه‌ای"sv,
    u"اهل شیراز"sv,
    u"دنبال هم‌تیمی برای شلم"sv,
};

//! Numbers of portraits; the animals are anybody's.
static constexpr std::array WomenPortraits{2, 3, 5, 7, 10, 13, 16, 19, 21, 23, 11, 12, 24};
static constexpr std::array MenPortraits{1, 4, 6, 8, 14, 15, 17, 18, 20, 22, 11, 12, 24};

//! Ready to be followed by a quality.
static constexpr std::array Animals{
    u"شیر"sv,   u"آهوی"sv,  u"پلنگ"sv,  u"عقاب"sv,  u"سیمرغ"sv,
    u"بلبل"sv,  u"قناری"sv, u"روباه"sv, u"خرگوش"sv, u"طاووس"sv,
    u"دلفین"sv, u"کبوتر"sv, u"سنجاب"sv, u"هدهد"sv,  u"پروانه‌ی"sv,
    u"ببر"sv,
};
static constexpr std::array Qualities{
    u"شاد"sv,   u"زیرک"sv,  u"دلاور"sv, u"تیزپا"sv,   u"مهربان"sv,
    u"خندان"sv, u"زرنگ"sv,  u"پرشور"sv, u"بازیگوش"sv, u"خوش‌شانس"sv,
    u"باهوش"sv, u"سرحال"sv,
};

static QString toText(std::u16string_view text) {
    return QString::fromUtf16(text.data(), qsizetype(text.size()));
}

template <class List>
static const auto& pick(const List& list, QRandomGenerator& random) {
    return list[size_t(random.bounded(int(list.size())))];
}

User inventPerson(int id, QRandomGenerator& random, DateTime now) {
    const bool isWoman = random.bounded(2) == 1;
    const Name first = isWoman ? pick(WomenNames, random) : pick(MenNames, random);
    const Name family = pick(FamilyNames, random);
    User user;
    user.Id = id;
    user.Name = toText(first.persian) + u' ' + toText(family.persian);
    user.Username = toText(first.latin) + toText(family.latin) + QString::number(id % 1000);
    user.Description = toText(pick(Descriptions, random));
    user.Gender = isWoman ? 2 : 1;
    user.Avatar = portraitPath(isWoman ? pick(WomenPortraits, random) : pick(MenPortraits, random));
    user.RegisterDateTime = now.addDays(-random.bounded(20, 700));
    user.BirthDate = DateTime(random.bounded(1965, 2008), random.bounded(1, 13), random.bounded(1, 29));
    user.Language = u"fa"_s;
    user.IsActiveAccount = true;
    return user;
}

QString inventNickname(QRandomGenerator& random) {
    const std::u16string_view animal = pick(Animals, random);
    return toText(animal) + u' ' + toText(pick(Qualities, random));
}

} // namespace platform
