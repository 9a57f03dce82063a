#pragma once

#include "Games/Kit/TableWidget.h"

#include <optional>

class backgamon_player;

//! The doubling cube: before rolling, a player may offer to double what the round is worth. Only the server
//! changes its value.
class backgamon_Douve : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonDouve)
    //! The user may offer a double now.
    Q_PROPERTY(bool buttonShown MEMBER Douve_btn NOTIFY changed)
    //! The user is about to offer one, or waits for the answer.
    Q_PROPERTY(bool offerShown MEMBER Panel_Applicant NOTIFY changed)
    Q_PROPERTY(bool isWaiting READ isWaiting NOTIFY changed)
    //! The user is asked.
    Q_PROPERTY(bool questionShown MEMBER Panel_Answerer NOTIFY changed)
    //! Either of them: nothing else goes on.
    Q_PROPERTY(bool isOpen READ isOpen NOTIFY changed)
    //! What the round would be worth after a double.
    Q_PROPERTY(int proposed READ proposed NOTIFY changed)

public:
    using TableWidget::TableWidget;

    Q_INVOKABLE void ClickDouve();
    Q_INVOKABLE void SendDouve();
    Q_INVOKABLE void CancelDouve();
    Q_INVOKABLE void AcceptDouve();
    Q_INVOKABLE void RejectDouve();

    //! Registers the server's word that this player offers a double. False when that cannot be.
    bool DouveRequest(int player_index);
    bool DouveResponse(bool accept);
    //! Finds out whether the user may offer a double.
    void Douve_Activity();
    void ResetDouve();
    //! The cube as it is in the middle of a round: `applicant` offered the last double that was accepted.
    void Restore(int coefficient, std::optional<int> applicant);
    //! The dice have been rolled: it is too late for an offer.
    void Close();

    backgamon_player* Applicant = nullptr;
    backgamon_player* Answerer = nullptr;
    int Coefficient = 1;        //!< what a point of the round is worth
    bool DouveActivity = false; //!< an offer awaits its answer

private:
    bool isOpen() const { return Panel_Applicant || Panel_Answerer; }
    bool isWaiting() const { return !m_canDecide; }
    int proposed() const { return 2 * Coefficient; }
    void hidePanels();

    bool Douve_btn = false, Panel_Applicant = false, Panel_Answerer = false;
    bool m_canDecide = true; // the offer panel has its buttons
};
