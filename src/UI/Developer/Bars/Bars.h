#pragma once

#include "Core/Records/User.h"
#include "Host/Scene/Ref.h"
#include "Host/Scene/SceneComponent.h"
#include "UI/Panels/PanelType.h"

//! The bar below the older pages: games, store, people, conversations.
class BottomPanel : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    Q_INVOKABLE void ShowPanelChoseGame();
    Q_INVOKABLE void ShowPanelStore();
    Q_INVOKABLE void ShowPanelPeople();
    Q_INVOKABLE void ShowPanelChat();
};

//! The bar above the older pages: back, who is signed in, and the side menu of the area.
class TopPanel : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! Which side menu the menu button opens: PanelMainMenu20's or PanelViewProfile's.
    Q_PROPERTY(PanelTypes::PanelType showSidePanel MEMBER showSidePanel)
    Q_PROPERTY(QString username READ username NOTIFY changed)
    Q_PROPERTY(QString name READ name NOTIFY changed)
    //! The plain form with a title, in place of the menu's own.
    Q_PROPERTY(bool isBasic READ isBasic NOTIFY changed)
    Q_PROPERTY(std::shared_ptr<User> user READ user NOTIFY changed)

public:
    using SceneComponent::SceneComponent;
    Q_INVOKABLE void GoBack();
    Q_INVOKABLE void HandelSideBar();
    //! 0 changes nothing.
    Q_INVOKABLE void SetLayout(int layoutInedx);
    //! Shows the bar with the signed-in user's names.
    Q_INVOKABLE void SetHomeUI();
    Q_INVOKABLE void SetImageProfile();

    QString username() const { return m_username; }
    QString name() const { return m_name; }
    bool isBasic() const { return m_isBasic; }
    const std::shared_ptr<User>& user() const { return m_user; }

    PanelType showSidePanel = PanelType::PanelMainMenu20;

signals:
    void changed();

private:
    QString m_username, m_name;
    bool m_isBasic = false;
    std::shared_ptr<User> m_user;
};

//! Opens the side menu that belongs to the page.
class ButtonSideMenu : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(host::SceneObject* sideFriend MEMBER SideFriend)
    Q_PROPERTY(host::SceneObject* sideMainPage MEMBER SideMainPage)
    Q_PROPERTY(host::SceneObject* sideEditProfile MEMBER SideEditProfile)

public:
    using SceneComponent::SceneComponent;
    //! Other pages leave the choice as it is.
    Q_INVOKABLE void SetMenu(PanelTypes::PanelType typeSideMenuButton);
    void HideAll() { SelectedPrefab = {}; }
    Q_INVOKABLE void ShowActivePanel();

    host::SceneObject* SideFriend = nullptr;
    host::SceneObject* SideMainPage = nullptr;
    host::SceneObject* SideEditProfile = nullptr;
    host::Ref<host::SceneObject> SelectedPrefab;
};
