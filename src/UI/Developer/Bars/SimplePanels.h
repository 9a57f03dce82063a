#pragma once

#include "UI/Developer/Bars/SideMenus.h"
#include "UI/Panels/PanelBase.h"

//! Pages of a panel of which one is shown at a time.
class PagedPanel : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the base of panels with pages")
    Q_PROPERTY(QList<host::SceneObject*> pages MEMBER pages)

public:
    using PanelBase::PanelBase;
    Q_INVOKABLE void HideAllPanels();

    QList<host::SceneObject*> pages;

protected:
    //! A page that doesn't exist changes nothing.
    void showOnly(int index);
};

//! The older home page: whoever sees it goes back to the main menu, and has the main side menu at hand.
class PanelHome : public PanelBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(SideMain* sideMain MEMBER m_sideMain)

public:
    using PanelBase::PanelBase;
    //! Tells the analytics of the end; leaving itself is the main menu's.
    Q_INVOKABLE void ExitGame();

protected:
    void onShown() override;

private:
    SideMain* m_sideMain = nullptr;
};

class PanelAchivement : public PanelBase {
    Q_OBJECT
    QML_ELEMENT

public:
    using PanelBase::PanelBase;
    void InitPanel(UiManager* manager) override;
};

//! Where the older editing of a profile leads once the camera may be used.
class PanelCamera : public PanelBase {
    Q_OBJECT
    QML_ELEMENT

public:
    using PanelBase::PanelBase;
};

//! Friends, their requests, and the search for new ones.
class PanelPeopel : public PagedPanel {
    Q_OBJECT
    QML_ELEMENT

public:
    using PagedPanel::PagedPanel;
    void InitPanel(UiManager* manager) override;
    Q_INVOKABLE void ShowPanelListFriends() { showOnly(0); }
    Q_INVOKABLE void ShowPanelListRequestFriends() { showOnly(1); }
    Q_INVOKABLE void ShowPanelFindFriends() { showOnly(2); }
};

//! The store's pages; the first has the free coins.
class PanelStore : public PagedPanel {
    Q_OBJECT
    QML_ELEMENT

public:
    using PagedPanel::PagedPanel;
    Q_INVOKABLE void ShowPanelGetFreeCoin() { showOnly(0); }
    Q_INVOKABLE void ShowPanelStore(int index) { showOnly(index); }

protected:
    void onStarted() override { showOnly(0); }
};

//! The name of the game that is being entered, at the top of its pages.
class PanelTopGame : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString gameName READ gameName NOTIFY changed)

public:
    using SceneComponent::SceneComponent;
    QString gameName() const { return m_gameName; }

signals:
    void changed();

protected:
    void onShown() override;

private:
    QString m_gameName;
};
