#include "MafiaTimerManager.h"

#include "MafiaLogic.h"

#include <utility>

namespace gamelogic {

MafiaTimerManager::MafiaTimerManager(const MafiaLogic& logic, int talkingTime, int challengeTime,
                                     int voteTime, int nightTime, int nightEventTime, int inquiryVoteTime,
                                     int inquiryResultTime)
    : _logic(&logic), _talkingTime(talkingTime), _challengeTime(challengeTime), _voteTime(voteTime),
      _nightTime(nightTime), _nightEventTime(nightEventTime), _inquiryVoteTime(inquiryVoteTime),
      _inquiryResultTime(inquiryResultTime) {}

int MafiaTimerManager::GetTimeLength() {
    using enum MafiaLogic::GameState;
    const MafiaLogic::GameState state = _logic->gameState;
    const bool phaseChanged = std::exchange(_state, state) != state;
    switch (state) {
    case DayTalking:
    case Vindication:
    case Execution:
        return talkTime(phaseChanged);
    case Vote:
    case FinalVote:
        return _voteTime + (phaseChanged ? _extraVoteDialogTime : 0);
    case Night: {
        const int dead = int(_logic->Players().size()) - _logic->LivingCount();
        const bool newDeaths = dead > _deadCount;
        if (newDeaths) _deadCount = dead;
        return _nightTime + _extraNightStartDialogTime + (newDeaths ? _extraDeadBeforeNightDialogTime : 0);
    }
    case Inquiry:
        return _nightEventTime + _inquiryVoteTime;
    case none:
    case FinishGame:
        break;
    }
    return 0;
}

int MafiaTimerManager::talkTime(bool phaseChanged) const {
    if (_logic->PlayerChallenge && _logic->turn == _logic->PlayerChallenge->Index) return _challengeTime;
    int length = _talkingTime;
    if (phaseChanged && _logic->Day == 0) length += _extraTalkingDialogTime;
    if (_logic->GetShowInquiryAccess() && _logic->Day > MafiaLogic::dayAccessToTarget)
        length += _inquiryVoteTime;
    return length;
}

} // namespace gamelogic
