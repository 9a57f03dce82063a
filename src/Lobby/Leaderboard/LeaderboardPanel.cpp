#include "Lobby/Leaderboard/LeaderboardPanel.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Helper.h"
#include "Domain/Rewards/RewardWallet.h"
#include "Host/Tasks/Wanted.h"

using namespace Velk::Model::Leaderboard;

void LeaderboardPanel::onCreated() {
    m_session =
        std::make_unique<LeaderboardSession>(std::make_shared<LeaderboardApi>(VelkManager::Instance()));
}

void LeaderboardPanel::onShown() { reload(); }

void LeaderboardPanel::reload() {
    if (!m_isLoading) host::detach(load(), "leaderboard");
}

QCoro::Task<> LeaderboardPanel::load() {
    m_isLoading = true;
    bool isOther = true;
    while (isOther) {
        const int user = ownUserId();
        auto loading = m_session->LoadAsync(user, true);
        emit changed(); // it has forgotten what another user saw
        const auto result = co_await whileAlive(this, std::move(loading));
        m_hasFailed = !result.IsSuccess();
        isOther = user != ownUserId(); // who has signed in meanwhile
    }
    m_isLoading = false;
    emit changed();
}

void LeaderboardPanel::selectScope(int index) {
    if (index < 0) return; // its chip has left the list
    m_scope = index;
    emit changed();
}

void LeaderboardPanel::showLevel(bool level) {
    m_showsLevel = level;
    emit changed();
}

const LeaderboardBoard* LeaderboardPanel::board() const {
    if (!m_session || m_session->AccountUserId() != ownUserId()) return nullptr;
    const auto scopes = LeaderboardSelection::OrderedScopes(m_session->Bundle().get());
    if (m_scope >= scopes.size()) return nullptr;
    const auto& board = m_showsLevel ? scopes[m_scope]->Level : scopes[m_scope]->Season;
    return board ? &*board : nullptr;
}

QVariantList LeaderboardPanel::scopes() const {
    QVariantList list;
    if (m_session)
        for (const LeaderboardScope* scope : LeaderboardSelection::OrderedScopes(m_session->Bundle().get())) {
            const QString name = scope->GameId ? Helper::GetFarsiGameName(*scope->GameId) : QString();
            list.append(QVariantMap{{"name", name.isEmpty() ? scope->Name : name}, {"icon", scope->Icon}});
        }
    return list;
}

QString LeaderboardPanel::season() const {
    const auto bundle = m_session ? m_session->Bundle() : nullptr;
    return bundle && bundle->Season ? bundle->Season->Name : QString();
}

QString LeaderboardPanel::message() const {
    if (const LeaderboardBoard* shown = board()) {
        if (shown->Status == LeaderboardBoardStatus::NoActiveSeason) return "الان فصلی در جریان نیست";
        return shown->Podium.isEmpty() && shown->Nearby.isEmpty() ? "هنوز کسی در این جدول نیست" : QString();
    }
    return m_hasFailed && !m_isLoading ? "خطا در ارتباط با سرور" : QString();
}

QVariantMap LeaderboardPanel::row(const Entry& entry) const {
    const LeaderboardProfile profile = m_session->Profiles().value(entry.UserId);
    auto user = std::make_shared<User>();
    user->Id = entry.UserId;
    user->Name = profile.Name;
    user->Username = profile.Username;
    user->Avatar = profile.Avatar;
    const auto& value = m_showsLevel ? entry.Level : entry.Cups;
    return {{"user", QVariant::fromValue(user)},
            {"name", LeaderboardProfiles::DisplayName(&profile)},
            {"username", profile.Username},
            {"position", entry.Position},
            {"value", value ? value.value() : entry.Score.value_or(0)},
            {"move", int(LeaderboardPlaceChange::Movement(entry.PlaceChange))},
            {"isOwn", entry.UserId == ownUserId()},
            {"isGap", false}};
}

QVariantList LeaderboardPanel::rows() const {
    const LeaderboardBoard* shown = board();
    if (!shown) return {};
    std::map<int, const Entry*> places;
    for (const auto* part : {&shown->Podium, &shown->Nearby})
        for (const Entry& entry : *part)
            places.emplace(entry.Position, &entry);
    QVariantList list;
    int last = 0;
    for (const auto& [position, entry] : places) {
        if (last && position > last + 1) list.append(QVariantMap{{"isGap", true}});
        list.append(row(*entry));
        last = position;
    }
    return list;
}

QVariantMap LeaderboardPanel::own() const {
    const LeaderboardBoard* shown = board();
    const std::shared_ptr<User> user = VelkManager::Instance()->userData->user;
    if (!shown || !user) return {{"user", QVariant::fromValue(user)}};
    for (const auto* part : {&shown->Podium, &shown->Nearby})
        for (const Entry& entry : *part)
            if (entry.UserId == user->Id) return row(entry);
    return {{"user", QVariant::fromValue(user)},
            {"name", user->Name},
            {"username", user->Username},
            {"position", shown->CallerPosition.value_or(0)},
            {"value", 0},
            {"move", 0},
            {"isOwn", true},
            {"isGap", false}};
}
