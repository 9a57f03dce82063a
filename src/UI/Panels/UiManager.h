#pragma once

#include "Core/App/LobbyUi.h"
#include "Core/Records/Support.h"
#include "Core/Records/User.h"
#include "Host/Scene/Ref.h"
#include "UI/Panels/PanelBase.h"

#include <QHash>
#include <QQmlComponent>
#include <QStack>

//! Knows every panel of the lobby by its key and shows one alone, or layers one on top of the others.
//! Also carries what some panels hand to each other.
class UiManager : public LobbyUi {
    Q_OBJECT
    QML_ELEMENT
    //! Without a list: all panels that its scene has at the start.
    Q_PROPERTY(QList<PanelBase*> panels READ panelList WRITE setPanelList)
    Q_PROPERTY(PanelBase* mainMenu READ mainMenu NOTIFY initialized)
    Q_PROPERTY(PanelTypes::PanelType firstShowingPanel MEMBER FirstShowingPanel)
    Q_PROPERTY(host::SceneObject* lockPanel READ lockPanelObject WRITE setLockPanel)
    Q_PROPERTY(host::SceneObject* sideMain READ sideMainObject WRITE setSideMain)
    Q_PROPERTY(QQmlComponent* postCommentPanel MEMBER postCommentPanel)

public:
    enum class TypeOpenPanelEnum : int { ViewCurrentPlayer = 0, ShowData = 1 };
    enum class TypeShowProfileEnum : int { ViewProfile_User = 0, ViewProfile_Friend = 1 };

    //! A panel of the scene; its name outlives it, for the log.
    struct PanelEntry {
        host::Ref<PanelBase> panel;
        QString name;
    };

    using LobbyUi::LobbyUi;
    //! Before the panels, so that none is shown only to be hidden again.
    int executionOrder() const override { return -100; }
    static UiManager* Instance();
    static bool IsInitialized() { return Instance() != nullptr; }

    //! (Re)builds the registry, hides everything and shows the first panel.
    void InitializeUi() override;
    void ShowMainMenu() override { ShowPanel(PanelType::PanelMainMenu20); }
    //! Shows one panel alone. The two last arguments are part of the contract but change nothing.
    Q_INVOKABLE void ShowPanel(PanelTypes::PanelType typePanel, bool isJumpingBack = true, int topStyle = 1);
    //! Shows a panel on top of those that are visible. False when there is no such panel.
    Q_INVOKABLE bool ShowPanelOnThisPanel(PanelTypes::PanelType typePanel);
    void HideAllPanels();
    Q_INVOKABLE void GoBack();
    void ClearStack() { stateHistory.clear(); }
    //! Makes the main menu the place to go back to. Shows nothing.
    void DefaultHomePage();
    void HideAllRoomPanels();
    QString Translate(const QString& tabel, const QString& textForTranslate) const;

    template <class Panel>
    Panel* panel(PanelType type) const {
        return dynamic_cast<Panel*>(PanelDictionary.value(type).get());
    }

    QList<PanelBase*> panelList() const;
    void setPanelList(const QList<PanelBase*>& panels);
    PanelBase* mainMenu() const { return PanelDictionary.value(PanelType::PanelMainMenu20); }
    //! Whether another panel has taken the menu's place. What lies over the menu closes then.
    bool isMenuLeft() const { return mainMenu() && !mainMenu()->isShown(); }
    host::SceneObject* lockPanelObject() const { return lockPanel; }
    void setLockPanel(host::SceneObject* object) { lockPanel = object; }
    host::SceneObject* sideMainObject() const { return SideMain; }
    void setSideMain(host::SceneObject* object) { SideMain = object; }

    QStack<PanelType> stateHistory;
    QHash<PanelType, host::Ref<PanelBase>> PanelDictionary;
    QList<PanelEntry> Panels; //!< every panel of the scene, in the order that settles ties for the back key
    PanelType FirstShowingPanel = PanelType::None;
    host::Ref<PanelBase> ActivePanel;
    host::Ref<host::SceneObject> SideMain;        //!< the main side menu
    host::Ref<host::SceneObject> sideProfileUser; //!< side menus of the older profile view
    host::Ref<host::SceneObject> sideProfileFriend;
    host::Ref<host::SceneObject> lockPanel; //!< a full-screen input lock; while shown, back does nothing

    TypeOpenPanelEnum TypeOpenPanel = TypeOpenPanelEnum::ViewCurrentPlayer;
    TypeShowProfileEnum typeShowProfile = TypeShowProfileEnum::ViewProfile_User;
    std::shared_ptr<::User> user;
    std::optional<::Friend> friend_;
    QHash<quint8, QString> ticketGroupNames;
    std::optional<::MessageTicket> ticketMessage;
    QQmlComponent* postCommentPanel = nullptr; //!< template of the comment form

signals:
    //! The registry of panels is there.
    void initialized();

protected:
    void onCreated() override;
    void onStarted() override;
    void onFrame() override;
    void onPause(bool paused) override;

private:
    void findPanels();
    PanelBase* registered(PanelType type, const char* goneText);
};
