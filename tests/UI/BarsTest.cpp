#include "Host/HostFixture.h"

#include "Core/App/VelkManager.h"
#include "UI/Developer/Bars/Bars.h"
#include "UI/Developer/Bars/SimplePanels.h"

namespace {

class AnyPanel : public PanelBase {
public:
    explicit AnyPanel(PanelType type) { typePanel = type; }
};

class BarsTest : public HostTest {
protected:
    BarsTest() {
        auto* app = make(root, "App");
        app->setActive(false);
        velk = app->add<VelkManager>();
        velk->userData->user = std::make_shared<User>();
        manager = new UiManager;
        QList<PanelBase*> panels;
        for (const PanelType type :
             {PanelType::PanelMainMenu20, PanelType::Store, PanelType::People, PanelType::ChatRoom,
              PanelType::PanelViewProfile, PanelType::Panel_Setting, PanelType::Help, PanelType::PanelContact,
              PanelType::PanelListTicket, PanelType::Panel_LanguageSetting, PanelType::PanelEditProfile,
              PanelType::PanelPrivacyAndSecurity13})
            panels << make(root)->add<AnyPanel>(type);
        manager->setPanelList(panels);
        manager->FirstShowingPanel = PanelType::PanelMainMenu20;
        auto* ui = make(root, "UI");
        ui->setActive(false);
        manager->setParent(ui);
        ui->setActive(true);
    }
    //! Where a touch leads from the main menu.
    QString leads(const std::function<void()>& touch) {
        manager->ShowPanel(PanelType::PanelMainMenu20);
        touch();
        return PanelTypes::name(manager->ActivePanel->typePanel);
    }

    VelkManager* velk;
    UiManager* manager;
};

} // namespace

TEST_F(BarsTest, MenusLeadWhereTheUserMayGo) {
    auto* side = make(root, "side")->add<SideMain>();
    auto* own = make(root, "own")->add<SideMenuProfileUser>();
    side->InitSidePanel(manager);
    const struct {
        void (SideMain::*touch)();
        const char* user;
        const char* guest;
    } cases[] = {
        {&SideMain::ShowProile, "PanelViewProfile", "PanelMainMenu20"},
        {&SideMain::ShowSetting, "Panel_Setting", "Panel_Setting"},
        {&SideMain::ShowHelp, "Help", "PanelMainMenu20"},
        {&SideMain::ShowContact, "PanelContact", "PanelContact"},
        {&SideMain::ShowSupport, "PanelListTicket", "PanelMainMenu20"},
    };
    for (const auto& [touch, user, guest] : cases) {
        velk->userData->user->typeUser = TypeUser::LoginedUser;
        EXPECT_EQ(leads([&] { (side->*touch)(); }), user);
        velk->userData->user->typeUser = TypeUser::GuestUser;
        EXPECT_EQ(leads([&] { (side->*touch)(); }), guest);
    }
    for (const auto& [type, settings, edit] : {std::tuple(TypeUser::LoginedUser, true, true),
                                               {TypeUser::GuestUser, false, false},
                                               {TypeUser::Bot, false, true}}) {
        velk->userData->user->typeUser = type;
        for (SideBase* menu : {static_cast<SideBase*>(side), static_cast<SideBase*>(own)}) {
            menu->ShowMenu();
            menu->ShowMenu();
        }
        EXPECT_EQ(side->hasSettings(), settings);
        EXPECT_EQ(own->canEdit(), edit);
    }

    EXPECT_EQ(leads([&] { own->ShowEditProfile(); }), "PanelMainMenu20"); // nobody gave it the panels yet
    own->InitSidePanel(manager);
    EXPECT_EQ(leads([&] { own->ShowEditProfile(); }), "PanelEditProfile");
    EXPECT_EQ(leads([&] { own->ShowPrivacyAndSecurity(); }), "PanelPrivacyAndSecurity13");
}

TEST_F(BarsTest, BarsSwitchPagesAndMenus) {
    auto* bottom = make(root)->add<BottomPanel>();
    EXPECT_EQ(leads([&] { bottom->ShowPanelStore(); }), "Store");
    EXPECT_EQ(leads([&] { bottom->ShowPanelChat(); }), "ChatRoom");
    EXPECT_EQ(leads([&] { bottom->ShowPanelPeople(); }), "People");
    manager->DefaultHomePage();
    bottom->ShowPanelChoseGame();
    EXPECT_TRUE(manager->stateHistory.isEmpty());

    // The home page brings its side menu along, closed
    auto* side = make(root, "side")->add<SideMain>();
    auto* homePage = make(root, "home");
    homePage->setActive(false);
    auto* home = homePage->add<PanelHome>();
    home->setProperty("sideMain", QVariant::fromValue(side));
    home->InitPanel(manager);
    homePage->setActive(true);
    EXPECT_EQ(manager->sideMainObject(), side->object());
    EXPECT_FALSE(side->object()->isActive());
    EXPECT_EQ(manager->stateHistory.size(), 1);

    auto* top = make(root)->add<TopPanel>();
    for (const auto& [type, opens] : {std::pair(PanelType::PanelMainMenu20, true),
                                      {PanelType::PanelMainMenu20, false},
                                      {PanelType::Store, false}}) {
        top->showSidePanel = type;
        top->HandelSideBar();
        EXPECT_EQ(side->object()->isActive(), opens);
    }

    auto* store = make(root)->add<PanelStore>();
    store->pages = {make(root), make(root), make(root)};
    const auto shown = [store] {
        QString pages;
        for (const auto* page : store->pages)
            pages += page->isActive() ? '1' : '0';
        return pages;
    };
    loop.step(0.02);
    EXPECT_EQ(shown(), "100");
    store->ShowPanelStore(2);
    EXPECT_EQ(shown(), "001");
    store->ShowPanelStore(3);
    store->ShowPanelStore(-1);
    EXPECT_EQ(shown(), "001");
}
