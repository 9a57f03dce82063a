#pragma once

#include "MafiaTypes.h"

namespace gamelogic {

class MafiaLogic;

//! Says how long turns and phases last, in milliseconds. The game never waits: its host does.
class MafiaTimerManager {
public:
    explicit MafiaTimerManager(const MafiaLogic& logic, int talkingTime = 7000, int challengeTime = 15000,
                               int voteTime = 5000, int nightTime = 30000, int nightEventTime = 5000,
                               int inquiryVoteTime = 5000, int inquiryResultTime = 5000);

    //! The length of the turn or phase that begins now. Ask once for each: the first turn of a phase and
    //! a night after deaths are longer, for the announcement.
    int GetTimeLength();
    int GetTimeLengthShowRole() const { return _ShowRoleTime; }
    int GetInwuiryResultTime() const { return _inquiryResultTime; }

private:
    int talkTime(bool phaseChanged) const;

    const MafiaLogic* _logic;
    MafiaLogicTypes::GameState _state = MafiaLogicTypes::GameState::Night; //!< when last asked
    int _deadCount = 0;                                                    //!< of the last night
    int _ShowRoleTime = 30000;
    int _talkingTime;
    int _challengeTime;
    int _extraTalkingDialogTime = 3500;
    int _voteTime;
    int _extraVoteDialogTime = 5500;
    int _extraNightStartDialogTime = 4000;
    int _extraDeadBeforeNightDialogTime = 5000;
    int _nightTime;
    int _nightEventTime;
    int _inquiryVoteTime;
    int _inquiryResultTime;
};

} // namespace gamelogic
