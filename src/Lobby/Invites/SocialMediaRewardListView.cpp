#include "Lobby/Invites/SocialMediaRewardListView.h"

#include "Core/Records/PersianDate.h"
#include "UI/Connection/ConnectionNotices.h"
#include "UI/Popups/PopupManager.h"

#include <QLocale>

static constexpr int MostIcons = 10;

//! Icons that the app has itself, by the names that servers use.
static QString builtIn(const QString& icon) {
    static const QStringList names{"chat",  "news", "photos", "videos", "people", "voice",
                                   "posts", "work", "site",   "phone",  "email",  "games"};
    const QString name = icon.toLower();
    return names.contains(name) ? "channels/" + name : QString();
}

void SocialMediaRewardListView::onCreated() {
    if (!controller) return;
    connect(controller, &SocialMediaRewardController::OnStateLoaded, this,
            &SocialMediaRewardListView::rebuild);
    connect(controller, &SocialMediaRewardController::claimingChanged, this,
            &SocialMediaRewardListView::RefreshInteractable);
    connect(controller, &SocialMediaRewardController::OnClaimSucceeded, this,
            &SocialMediaRewardListView::PlayRewardFx);
    connect(controller, &SocialMediaRewardController::OnError, this, &SocialMediaRewardListView::HandleError);
}

void SocialMediaRewardListView::rebuild() {
    if (!controller || !isShown()) return;
    QVariantList rows;
    for (const auto& item : controller->Items()) {
        const QString own = builtIn(item.icon);
        const QString amount = QLocale(QLocale::English).toString(item.rewardAmount);
        rows.append(QVariantMap{{"id", item.id},
                                {"name", item.name},
                                {"icon", own.isEmpty() ? item.icon.trimmed() : own},
                                {"isBuiltIn", !own.isEmpty()},
                                {"mainUnit", item.mainUnitId},
                                {"reward", item.claimed             ? "دریافت شد"
                                           : item.rewardAmount >= 1 ? u'+' + amount
                                                                    : QString()},
                                {"claimed", item.claimed},
                                {"date", item.claimed ? FormatDate(item.claimedDate) : QString()}});
    }
    RefreshInteractable();
    // The same rows stay where they are, and what runs on them with them
    if (rows == m_rows && !rows.isEmpty()) return;
    m_rows = rows;
    emit rowsChanged();
}

QString SocialMediaRewardListView::emptyText() const {
    if (!controller || !m_rows.isEmpty()) return {};
    if (controller->HasLoaded()) return QStringLiteral("فعلاً کانالی برای دنبال کردن نیست");
    return controller->HasFailed() ? ConnectionNotices::whyUnknown(QStringLiteral("کانال‌ها"))
                                   : QString();
}

void SocialMediaRewardListView::RefreshInteractable() {
    m_followable.clear();
    for (const auto& item : controller->Items())
        if (item.claimed || (controller->CanInteract(item.id) && controller->ClaimingId() == 0))
            m_followable.append(item.id);
    emit followableChanged();
}

QString SocialMediaRewardListView::FormatDate(const QString& isoUtc) {
    const auto date = DateTime::fromText(isoUtc.toStdString());
    if (!date) return {};
    const DateTime utc =
        date->kind() == DateTime::Kind::Unspecified ? date->withKind(DateTime::Kind::Utc) : *date;
    return utc.toLocal().toQDateTime().toString("yyyy/MM/dd HH:mm", persian::calendar());
}

void SocialMediaRewardListView::follow(int id) {
    if (controller) controller->OpenFollowLink(id);
}

void SocialMediaRewardListView::PlayRewardFx(const SocialMediaRewardController::Item& claimed,
                                             rewards::RewardClaim* claim) {
    const QQuickItem* icon = m_icons.value(claimed.id);
    const int unit =
        claimed.mainUnitId >= 1 && claimed.mainUnitId <= 5 ? claimed.mainUnitId : int(rewards::Coin);
    claim->fly(icon ? icon : object(), unit, claimed.rewardAmount, MostIcons);
}

void SocialMediaRewardListView::HandleError(int, const QString& message) {
    if (!message.isEmpty()) PopupManager::Instance()->ShowToast(message, 2);
    if (m_rows.isEmpty()) emit rowsChanged(); // there may be another reason now
}
