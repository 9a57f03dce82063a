#include "Lobby/Invites/Developer/SocialMediaRewardApiTester.h"

#include "Core/App/VelkManager.h"
#include "Lobby/Invites/SocialMediaRewardErrorParser.h"
#include "Network/Api/WebApiClient/SocialMediaRewardApi.h"

static constexpr int ShownRows = 10;

void SocialMediaRewardApiTester::onCreated() {
    setFeature("SocialMediaReward", &SocialMediaRewardErrorParser::ToFa);
    _api = std::make_shared<SocialMediaRewardApi>(VelkManager::Instance());
    const auto list = [](const QString& label) {
        return [label](const auto& result) {
            const auto& rows = result.Value();
            VelkLog::Log(QStringLiteral("[SocialMediaReward] %1 ok: count=%2").arg(label, text(rows.size())));
            for (qsizetype i = 0; i < std::min<qsizetype>(ShownRows, rows.size()); ++i)
                VelkLog::Log(
                    QStringLiteral("  [%1] id=%2 name=%3 claimed=%4 unit=%5 amount=%6 order=%7 link=")
                        .arg(text(i), text(rows[i].id), rows[i].name, text(rows[i].claimed),
                             text(int(rows[i].mainUnitId)), text(rows[i].rewardAmount), text(rows[i].order)) +
                    rows[i].link + " claimedDate=" + rows[i].claimedDate);
        };
    };
    addTest("Test GET", "TestGet social-media-rewards",
            [this, list] { return make(_api->GetSocialMediaRewardsAsync(), "GET", list("GET")); });
    addTest("Test Claim", "TestClaim social-media-rewards", [this, list] {
        return make(_api->ClaimSocialMediaRewardAsync(claimId), "CLAIM", list("CLAIM"));
    });
    emit ready();
}
