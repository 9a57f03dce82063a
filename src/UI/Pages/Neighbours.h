#pragma once

#include "Host/Scene/Scenes.h"
#include "Host/Tasks/Completion.h"
#include "UI/Panels/UiManager.h"

#include <QCoro/QCoroTask>

#include <functional>

// What the lobby asks of features that have panels and components of their own. They implement these; the
// lobby finds them in the loaded scenes and goes on without those that are not there.

//! A panel that something waits for: name and picture of a new user, a referral code.
class AwaitedPanel {
public:
    virtual ~AwaitedPanel() = default;
    //! `callback` runs when the panel has done its work or is closed.
    virtual void setDoneCallback(std::function<void()> callback) = 0;
};

class InboxMarkHooks {
public:
    virtual ~InboxMarkHooks() = default;
    //! Switches the marks for unread messages.
    virtual QCoro::Task<> RefreshFromServer() = 0;
};

class InboxBannerHooks {
public:
    virtual ~InboxBannerHooks() = default;
    //! Shows waiting banners, once for each run of the app.
    virtual QCoro::Task<> CheckAndShowPendingBanners() = 0;
};

class MatchHooks {
public:
    virtual ~MatchHooks() = default;
    //! Shows the way back when the server still plays a match of the user. False when there is none.
    virtual QCoro::Task<bool> OfferReturn() = 0;
    //! Whether that way is being shown.
    virtual bool isOpen() const = 0;
};

class SupportChatHooks {
public:
    virtual ~SupportChatHooks() = default;
    //! Takes over the stored identity of the user's support chat.
    virtual void GoftinoInitialize() = 0;
    //! Sends a text as the user; only how it went is logged.
    virtual void SendMessage(const QString& text) = 0;
};

class TutorialHooks {
public:
    virtual ~TutorialHooks() = default;
    //! Nothing happens while a tutorial runs, or when the user has seen this one.
    virtual void StartTutorial(const QString& id) = 0;
    //! The same for one that counts as seen as soon as it starts, even if the user leaves it half-way.
    virtual void StartTutorialOnceWhenShown(const QString& id) = 0;
    virtual bool IsTutorialActive() const = 0;
    virtual bool IsTutorialCompleted(const QString& id) const = 0;
    //! Whether something that is registered under this id for pointing out is on the screen.
    virtual bool isTargetShown(const QString& id) const = 0;
};

//! The games that the main menu offers, by the ids of their online records.
class GameMenuHooks {
public:
    virtual ~GameMenuHooks() = default;
    virtual bool hasOnlineGame(int id) const = 0;
    //! Opens the information about a game. False when the menu has none of that id.
    virtual bool ShowGameInfo(int id) = 0;
    //! Looks for opponents; the match counts for the game's lottery. Nothing happens for a game that is
    //! closed.
    virtual void QuickMatchForLottery(int id) = 0;
};

class LotteryHooks {
public:
    virtual ~LotteryHooks() = default;
    //! Shows the lottery panel with the lottery of that id, or the first that counts that game.
    virtual void InitializeByGameId(std::optional<int> id) = 0;
};

class ReferralHooks {
public:
    virtual ~ReferralHooks() = default;
    //! The user's own code; empty until it is loaded.
    virtual QString referralCode() const = 0;
    virtual QString FormatShareMessage(const QString& referralCode) const = 0;
};

class ReportBugHooks {
public:
    virtual ~ReportBugHooks() = default;
    virtual void ShowPanel() = 0;
};

namespace neighbours {

template <class Hooks>
Hooks* find() {
    auto* scenes = host::Scenes::instance();
    return scenes ? scenes->find<Hooks>(true) : nullptr;
}

//! Shows a panel on top of the others and waits until it is done; goes on at once when there is none.
QCoro::Task<> showAndWait(PanelType type, host::CancellationToken token = {});

//! Whether there is such a panel; tells the user when this version has none.
bool isThere(PanelType type);
//! Shows a panel, or tells the user that this version has none. False in the second case.
bool show(PanelType type);
bool showOnTop(PanelType type);
//! The server offers what this version of the app does not have.
void tellMissing();

} // namespace neighbours
