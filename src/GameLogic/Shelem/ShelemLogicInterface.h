#pragma once

#include "Core/Records/ObjectForSend.h"
#include "Core/Records/TurnObject.h"
#include "GameLogic/Shelem/ShelemLogic.h"

#include <functional>
#include <optional>

namespace gamelogic {

//! The server of one game of Shelem on the user's own device: takes requests and answers with the messages of
//! a server. It answers within the call. What the rules refuse is not answered, and the turn goes on.
//!
//! When a turn's time is up, the bot of that seat acts, whoever sits there. The owner calls Timer() once a
//! frame for this, so nobody plays on once the owner has stopped.
class ShelemLogicInterface {
public:
    using TodoEnum = ObjectForSend::TodoEnum;
    using Client = std::function<void(const ObjectForSend&)>;

    ShelemLogicInterface(Client client, Random& random) : _client(std::move(client)), _logic(random) {}

    void HandleData(const ShelemAction& action, TodoEnum todo);

    //! Lets the bot act if the turn's time is up.
    void Timer();
    //! The running turn ends in at most so many milliseconds from now: its seat is a bot's, which needs no
    //! longer.
    void ShortenTurn(int milliseconds);
    //! The running turn ends that long from now: its seat is a person's, who reads the cards first.
    void LengthenTurn(int milliseconds);
    bool IsTimeUp() const;
    void CancelCurrentTimer() { turnEnd.reset(); }

    const ShelemLogic& Logic() const { return _logic; }

    bool UseInternalTimer = true; //!< without it turns last until somebody acts
    //! Takes the answers in place of the client.
    std::function<void(const ShelemAction&, const TurnObject&, TodoEnum)> OnResponse;

private:
    void StartBidding();
    void RequestToBid(int actor, quint8 newBid);
    void SetKingAndExtraCardsToKing(ShelemAction& action);
    void EndRemovingCardAndStartPlayFirstCard(int actor, const ShelemCardIds& selectedCardsForRemove);
    void PlayCard(int actorId, int cardId, std::optional<ShelemCard::CardType> hokme);
    void ResetRound(ShelemAction& playCardAction);
    void PlayLastCardAndSendFinishGame(ShelemAction& playCardAction);
    void BotActsOnEndTimer(int actorId);

    //! What an answer tells of the game as it is before the request.
    ShelemAction actionBefore() const;
    void fillTurn(ShelemAction& action) const;
    void fillBid(ShelemAction& action, int actor) const;
    void fillScores(ShelemAction& action) const;
    //! Starts the next turn, unless it has no time, and sends the answer.
    void answer(const ShelemAction& action, TodoEnum todo, int turnMilliseconds);
    void PostToClient(const ShelemAction& action, const TurnObject& turnObject, TodoEnum todo);

    Client _client;
    ShelemLogic _logic;
    std::optional<DateTime> turnEnd;
    int _clientRoundCount = 0; //!< finished rounds that the client knows of
};

} // namespace gamelogic
