#include "Network/Api/WebApiClient/CurrentRoomCheck.h"

CurrentRoomCheck::Decision CurrentRoomCheck::Decide(const ApiResult<CurrentRoomResponse>& result) {
    const auto& answer = result.Value();
    if (!answer) return Decision::Retry;
    if (!answer->InRoom || IsPhase(answer->Phase, QStringLiteral("closed"))) return Decision::Leave;
    if (!IsPhase(answer->Phase, QStringLiteral("playing"))) return Decision::Stay;
    return answer->Room ? Decision::Start : Decision::Retry;
}

bool CurrentRoomCheck::IsPhase(const QString& phase, const QString& expected) {
    return phase.isNull() == expected.isNull() && phase.compare(expected, Qt::CaseInsensitive) == 0;
}

bool CurrentRoomCheck::IsPlayingWithoutRoom(const ApiResult<CurrentRoomResponse>& result) {
    const auto& answer = result.Value();
    return answer && answer->InRoom && !answer->Room && IsPhase(answer->Phase, QStringLiteral("playing"));
}

void CurrentRoomCheck::KeepPresents(const std::shared_ptr<Room>& previous,
                                    const std::shared_ptr<Room>& incoming) {
    if (previous && incoming && incoming->Presents.isEmpty() && !previous->Presents.isNull())
        incoming->Presents = previous->Presents;
}
