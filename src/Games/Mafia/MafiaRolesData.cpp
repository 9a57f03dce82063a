#include "Games/Mafia/MafiaRolesData.h"

using namespace Qt::StringLiterals;

void MafiaRolesData::changeNegotiationNightEffect(NightEffect effect) {
    if (role != PlayerRole::Negotiator ||
        (effect != NightEffect::Killed && effect != NightEffect::Negotiated))
        return;
    nightEffect = effect;
    ActionExecuteMode = effect == NightEffect::Killed ? EffectMode::AtTheEndOfTheNight : EffectMode::RealTime;
}

std::vector<MafiaRolesData> MafiaRolesData::all() {
    using enum PlayerRole;
    constexpr auto Good = GameTeams::Good, Bad = GameTeams::Bad;
    using enum EffectMode;
    const auto record = [](PlayerRole role, GameTeams team, EffectMode mode, NightEffect effect,
                           const QString& name, const QString& art, const QString& nightIcon,
                           const QString& act, const QString& description) {
        const QString picture = u"mafia/"_s + art;
        return MafiaRolesData{role, team, mode, effect, name, description, picture, picture, nightIcon, act};
    };
    return {
        record(
            Citizen, Good, WithoutEffect, NightEffect::None, u"شهروند"_s, u"citizen"_s, u"ui/sleep"_s,
            u"شب‌به‌خیر"_s,
            u"شب‌ها می‌خوابی و روزها با حرف و رای، مافیا را پیدا می‌کنی."_s),
        record(
            Armored, Good, WithoutEffect, NightEffect::None, u"زره‌پوش"_s, u"armoured"_s,
            u"ui/sleep"_s, u"شب‌به‌خیر"_s,
            u"تا زره داری، تیر به تو کارگر نیست. اولین حکم شهر زره‌ات را می‌شکند."_s),
        record(
            Sniper, Good, AtTheEndOfTheNight, NightEffect::KilledBySniper, u"تک‌تیرانداز"_s,
            u"sniper"_s, u"ui/target"_s, u"شلیک"_s,
            u"دو تیر داری که به پدرخوانده کارگر نیست. شهروند را بزنی، خودت می‌میری."_s),
        record(
            Reporter, Good, RealTime, NightEffect::Reported, u"خبرنگار"_s, u"reporter"_s, u"ui/notes"_s,
            u"تحقیق"_s,
            u"بعد از مذاکره، هر شب می‌پرسی با یک نفر مذاکره شده یا نه."_s),
        record(
            Detective, Good, RealTime, NightEffect::Investigated, u"کارآگاه"_s, u"detective"_s,
            u"ui/search"_s, u"استعلام"_s,
            u"از شب دوم، هر شب درباره‌ی یک نفر می‌پرسی. پدرخوانده بی‌گناه دیده می‌شود."_s),
        record(
            Doctor, Good, AtTheEndOfTheNight, NightEffect::Healed, u"پزشک"_s, u"doctor"_s, u"ui/medic"_s,
            u"درمان"_s,
            u"شب‌های اول دو نفر و بعد از آن یک نفر را نجات می‌دهی؛ خودت را هم می‌توانی."_s),
        record(
            Mafia, Bad, AtTheEndOfTheNight, NightEffect::Killed, u"مافیا"_s, u"mafia"_s, u"ui/gun"_s,
            u"شلیک"_s,
            u"شب‌ها با یارانت بیداری. اگر پدرخوانده از بازی برود، تفنگ به تو می‌رسد."_s),
        record(
            Negotiator, Bad, RealTime, NightEffect::Negotiated, u"مذاکره‌کننده"_s,
            u"negotiator"_s, u"ui/deal"_s, u"مذاکره"_s,
            u"یارت که رفت، یک بار می‌توانی به جای شلیک، شهروند ساده یا زره‌پوش را به مافیا بیاوری."_s),
        record(
            Godfather, Bad, AtTheEndOfTheNight, NightEffect::Killed, u"پدرخوانده"_s, u"godfather"_s,
            u"ui/gun"_s, u"شلیک"_s,
            u"از شب دوم، هدف تیر را تو انتخاب می‌کنی. کارآگاه تو را بی‌گناه می‌بیند."_s),
    };
}
