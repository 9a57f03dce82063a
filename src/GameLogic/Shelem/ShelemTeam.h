#pragma once

#include <QtGlobal>

namespace gamelogic {

//! Two partners and what they have won.
struct ShelemTeam {
    static constexpr int Tricks = 12;
    static constexpr int ShelemScore = 400; //!< for all tricks of a round

    void SetTeamKing(int bidValue) {
        SelectedBid = bidValue;
        IsKing = true;
    }
    void WinMatch(int score) {
        CurrentRoundScore += score;
        ++MatchCount;
    }
    //! The king's discards have points, but are no trick.
    void GetExtraCardsScore(int score) { CurrentRoundScore += score; }
    //! Turns the collected points into the round's result and adds it to the total.
    void CalculateRoundScore() {
        CurrentRoundScore = roundResult();
        PreviousTotalScore = TotalScore;
        TotalScore += CurrentRoundScore;
    }
    void ResetRound() {
        CurrentRoundScore = SelectedBid = MatchCount = 0;
        IsKing = false;
    }

    int PreviousTotalScore = 0;
    int TotalScore = 0;
    int CurrentRoundScore = 0;
    int SelectedBid = 0;
    int MatchCount = 0;
    bool IsKing = false;

private:
    int roundResult() const {
        if (MatchCount == Tricks) return ShelemScore;
        if (!IsKing) return CurrentRoundScore;
        if (MatchCount == 0) return -2 * SelectedBid;
        return CurrentRoundScore < SelectedBid ? -SelectedBid : CurrentRoundScore;
    }
};

} // namespace gamelogic
