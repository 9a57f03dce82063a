#pragma once

#include "FriendController.h"
#include "UI/Panels/PanelBase.h"
#include "UI/Profile/MiniProfileCard.h"

//! Another player, over whatever is on the screen, also during games: who they are, how they play the game at
//! hand, and what can be done with them. Opened by touching a portrait.
class MiniUserProfilePanel : public host::SceneComponent,
                             public MiniProfileCard,
                             public IHardwareBackHandler {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool open MEMBER m_isOpen NOTIFY changed)
    Q_PROPERTY(bool menuOpen MEMBER m_isMenuOpen NOTIFY changed)
    Q_PROPERTY(std::shared_ptr<User> user READ currentUser NOTIFY bound)
    Q_PROPERTY(QString name MEMBER m_name NOTIFY changed)
    Q_PROPERTY(QString username MEMBER m_username NOTIFY changed)
    Q_PROPERTY(QString description MEMBER m_description NOTIFY changed)
    Q_PROPERTY(QString level MEMBER m_level NOTIFY changed)
    //! As in RelationshipStatus; -1 until it is known.
    Q_PROPERTY(int relation MEMBER m_relation NOTIFY changed)
    Q_PROPERTY(bool muted MEMBER m_isMuted NOTIFY changed)
    //! Those deeds that are under way; their buttons wait.
    Q_PROPERTY(int acting MEMBER m_acting NOTIFY changed)
    //! In the game at hand: icon, level, rank, played, won. Empty without one.
    Q_PROPERTY(QVariantMap game MEMBER m_game NOTIFY changed)

public:
    enum Deed {
        Ask = 1,
        TakeBack = 2,
        Accept = 4,
        Ignore = 8,
        Unfriend = 16,
        Mute = 32,
        UnMute = 64,
        Block = 128,
        Unblock = 256,
        Report = 512
    };
    Q_ENUM(Deed)

    using SceneComponent::SceneComponent;
    static MiniUserProfilePanel* Instance();

    void ShowPanel() override;
    QCoro::Task<> SetData(std::shared_ptr<User> tempuser, std::shared_ptr<Game> game) override;
    Q_INVOKABLE void HidePanel();
    const std::shared_ptr<User>& currentUser() const { return user; }

    Q_INVOKABLE void menuButtonClick() { setMenuOpen(true); }
    Q_INVOKABLE void backMenuButtonClick() { setMenuOpen(false); }
    Q_INVOKABLE void SendRequestButtonClick();
    Q_INVOKABLE void AcceptRequestButtonClick();
    Q_INVOKABLE void IgonreRequestButtonClick();
    Q_INVOKABLE void DeleteRequestButtonClick();
    Q_INVOKABLE void UnfriendUserButtonClick();
    Q_INVOKABLE void BlockUserButtonClick();
    Q_INVOKABLE void UnblockUserButtonClick();
    Q_INVOKABLE void MuteUserButtonClick() { mute(true); }
    Q_INVOKABLE void UnMuteUserButtonClick() { mute(false); }
    Q_INVOKABLE void ReportUserButtonClick();
    Q_INVOKABLE void SendMessageButtonClick();

    int backOrder() const override { return 0; }
    bool TryHandleHardwareBack() override;

signals:
    void changed();
    //! Apart from `changed`: a portrait loads whenever its user is set.
    void bound();

protected:
    void onCreated() override;

private:
    void setMenuOpen(bool open);
    void mute(bool value);
    using Work = std::function<FriendController::Done(FriendController&)>;
    //! Does something about a user, and brings the card up to date afterwards if it still shows them.
    void act(Deed deed, int userId, const Work& work, const char16_t* succeeded);
    QCoro::Task<> finish(Deed deed, int userId, FriendController::Done work, const char16_t* succeeded);
    void setActing(Deed deed, bool isActing);
    QCoro::Task<> lookUp(int binding);
    QCoro::Task<> sendMessage(int userId);
    FriendController* friends() const { return FriendController::find(); }

    std::shared_ptr<User> user;
    std::optional<qint64> currentPendingRequestId;
    QString m_name, m_username, m_description, m_level;
    QVariantMap m_game;
    int m_relation = -1;
    int m_binding = 0; //!< counts the calls of SetData: only the last one writes the card
    int m_acting = 0;
    bool m_isMuted = false, m_isOpen = false, m_isMenuOpen = false;
};
