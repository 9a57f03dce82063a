#pragma once

#include "Host/Scene/Ref.h"
#include "Host/Scene/SceneComponent.h"
#include "UI/Panels/UiManager.h"

//! A side menu: open while its scene object is active.
class SideBase : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("the base of the side menus")

public:
    using SceneComponent::SceneComponent;
    virtual void InitSidePanel(UiManager* manager) { uiManager = manager; }
    virtual void ColseSideBar() {}
    //! Opens or closes it.
    Q_INVOKABLE void ShowMenu() { object()->setActive(!object()->activeSelf()); }

    host::Ref<UiManager> uiManager;

protected:
    void show(PanelType panel) {
        if (uiManager) uiManager->ShowPanel(panel);
    }
};

//! The main side menu. Guests can't open what belongs to an account.
class SideMain : public SideBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool hasSettings READ hasSettings NOTIFY changed)
    Q_PROPERTY(QString username READ userName NOTIFY changed)

public:
    using SideBase::SideBase;
    Q_INVOKABLE void SetUserName();
    Q_INVOKABLE void ShowProile();
    Q_INVOKABLE void ShowSetting();
    Q_INVOKABLE void ShowHelp();
    Q_INVOKABLE void ShowContact();
    Q_INVOKABLE void ShowSupport();

    bool hasSettings() const { return m_hasSettings; }
    QString userName() const { return username; }

    QString username = "";

signals:
    void changed();

protected:
    void onShown() override;

private:
    bool m_hasSettings = false;
};

//! The side menu of the older page of people. The server has none of its lists any more, so its entries lead
//! nowhere.
class SidePeopel : public SideBase {
    Q_OBJECT
    QML_ELEMENT

public:
    using SideBase::SideBase;
};

//! The side menu of one's own profile in its older form.
class SideMenuProfileUser : public SideBase {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool canEdit READ canEdit NOTIFY changed)

public:
    using SideBase::SideBase;
    Q_INVOKABLE void ShowSetting();
    Q_INVOKABLE void ShowPanelLanguageSetting();
    Q_INVOKABLE void ShowEditProfile();
    Q_INVOKABLE void ShowPrivacyAndSecurity();

    bool canEdit() const { return m_canEdit; }

signals:
    void changed();

protected:
    void onShown() override;

private:
    //! False, with an error in the log, when nobody gave it the panels.
    bool hasManager();
    bool m_canEdit = false;
};
