#include "Host/WindowFixture.h"

#include "Core/App/VelkManager.h"
#include "UI/Panels/HardwareBackNavigator.h"
#include "UI/Panels/UiManager.h"

using host::SceneObject;

namespace {

class TestPanel : public PanelBase {
public:
    TestPanel(PanelType type, bool takesBack) : takesBack(takesBack) { typePanel = type; }
    bool AllowHardwareBack() const override { return takesBack; }
    void BackButtonClick() override { ++backs; }
    void InitPanel(UiManager* manager) override {
        PanelBase::InitPanel(manager);
        ++inits;
    }
    bool takesBack;
    int backs = 0, inits = 0;
};

struct Popups : host::SceneComponent, PopupBackGate {
    bool loading = false, dialog = false, banner = false;
    bool IsLoadingActive() const override { return loading; }
    bool HasActiveDialog() const override { return dialog; }
    bool HasActiveBanner() const override { return banner; }
    void CloseCurrentBanner() override { banner = false; }
};

struct Overlay : host::SceneComponent, IHardwareBackHandler {
    Overlay(int order, QStringList& asked) : order(order), asked(asked) {}
    int backOrder() const override { return order; }
    bool TryHandleHardwareBack() override {
        asked << QString::number(order);
        return takes;
    }
    int order;
    QStringList& asked;
    bool takes = false;
};

class PanelsTest : public WindowTest {
protected:
    PanelsTest() {
        logging = host::onLog([this](const host::LogEntry& entry) { log << entry.text; });
        manager = new UiManager;
    }
    TestPanel* panel(PanelType type, bool takesBack = true) {
        auto* added = make(root, PanelTypes::name(type))->add<TestPanel>(type, takesBack);
        panels << added;
        return added;
    }
    SceneObject* cover(const char* name) {
        auto* object = make(root, name);
        object->setActive(false);
        return object;
    }
    void start(PanelType first = PanelType::PanelMainMenu20) {
        manager->setPanelList(panels);
        manager->FirstShowingPanel = first;
        auto* app = make(root, "App");
        app->setActive(false);
        manager->setParent(app);
        app->setActive(true);
        loop.step(0.02);
    }
    QString shown() const {
        QStringList names;
        for (const PanelBase* panel : panels)
            if (panel && panel->isShown()) names << panel->object()->objectName();
        return names.join(' ');
    }
    bool logged(const QString& text) const {
        return std::any_of(log.begin(), log.end(), [&](const QString& line) { return line.contains(text); });
    }
    void back() {
        user.key(Qt::Key_Escape);
        loop.step(0.02);
    }

    QStringList log;
    host::LogSubscription logging;
    UiManager* manager;
    QList<PanelBase*> panels;
};

} // namespace

TEST_F(PanelsTest, ShowsAloneOrLayered) {
    panel(PanelType::PanelMainMenu20);
    panel(PanelType::PanelRoom100);
    auto* twin = panel(PanelType::PanelRoom100);
    panels << nullptr;
    start(PanelType::None);
    EXPECT_EQ(shown(), "PanelMainMenu20");
    EXPECT_TRUE(logged("[UiManager] FirstShowingPanel (None) not found. Falling back."));
    EXPECT_TRUE(logged("[UiManager] Duplicate panel key found: PanelRoom100 (skipping)"));
    EXPECT_TRUE(logged("[UiManager] Null entry detected in Panels array"));
    EXPECT_EQ(twin->inits, 1);

    EXPECT_TRUE(manager->ShowPanelOnThisPanel(PanelType::PanelRoom100));
    EXPECT_EQ(shown(), "PanelMainMenu20 PanelRoom100");
    EXPECT_FALSE(manager->ShowPanelOnThisPanel(PanelType::Store));
    manager->ShowPanel(PanelType::Store);
    EXPECT_TRUE(logged("[UiManager] Panel Store not found in dictionary"));
    EXPECT_EQ(shown(), "PanelMainMenu20 PanelRoom100");
    manager->ShowPanel(PanelType::PanelRoom100);
    EXPECT_EQ(shown(), "PanelRoom100");
    EXPECT_EQ(manager->ActivePanel->typePanel, PanelType::PanelRoom100);

    // Whatever the history, the way back ends on the menu
    manager->GoBack();
    EXPECT_EQ(shown(), "PanelMainMenu20");
    manager->ShowPanel(PanelType::PanelRoom100);
    manager->DefaultHomePage();
    EXPECT_EQ(shown(), "PanelRoom100");
    manager->GoBack();
    EXPECT_EQ(shown(), "PanelMainMenu20");

    delete panels[1]->object();
    panels[1] = nullptr;
    manager->ShowPanel(PanelType::PanelRoom100);
    EXPECT_EQ(shown(), "");
    EXPECT_TRUE(logged("[UiManager] Panel gameObject is null: PanelRoom100"));
    EXPECT_TRUE(logged("[UiManager] Panel PanelRoom100 exists in dictionary but is null"));
    manager->InitializeUi();
    EXPECT_EQ(shown(), "PanelMainMenu20");
}

TEST_F(PanelsTest, BackGoesToOneTakerInOrder) {
    auto* menu = panel(PanelType::PanelMainMenu20);
    auto* profile = panel(PanelType::PanelUserProfile200);
    auto* room = panel(PanelType::PanelRoom100);
    auto* plain = panel(PanelType::Store, false);
    auto* popups = make(root)->add<Popups>();
    SceneObject* lock = cover("lock");
    SceneObject* side = cover("side");
    manager->setLockPanel(lock);
    manager->setSideMain(side);
    QStringList asked;
    auto* friends = make(root)->add<Overlay>(3, asked);
    auto* lottery = make(root)->add<Overlay>(1, asked);
    start();

    enum Shown {
        Lock = 1,
        Loading = 2,
        Dialog = 4,
        Banner = 8,
        Side = 16,
        Page = 32,
        Profile = 64,
        Room = 128,
        Plain = 256,
        NoMenu = 512
    };
    const struct {
        int shown;
        const char* taker;
    } cases[] = {
        {Lock | Loading | Banner | Side | Page | Profile, "nobody"},
        {Loading | Banner | Side | Page | Profile, "nobody"},
        {Dialog | Banner | Side | Page | Profile, "nobody"},
        {Banner | Side | Page | Profile, "banner"},
        {Side | Page | Profile, "side menu"},
        {Page | Profile, "overlay page"},
        {Profile, "profile"},     // never the menu below it
        {Profile | Room, "room"}, // of two alike the later
        {0, "menu"},
        {Plain, "menu"}, // the store leaves the key alone
        {Plain | NoMenu, "nobody"},
    };
    for (const auto& [flags, taker] : cases) {
        SCOPED_TRACE(taker);
        lock->setActive(flags & Lock);
        side->setActive(flags & Side);
        popups->loading = flags & Loading;
        popups->dialog = flags & Dialog;
        popups->banner = flags & Banner;
        lottery->takes = flags & Page;
        menu->object()->setActive(!(flags & NoMenu));
        profile->object()->setActive(flags & Profile);
        room->object()->setActive(flags & Room);
        plain->object()->setActive(flags & Plain);
        menu->backs = profile->backs = room->backs = 0;
        asked.clear();
        manager->ActivePanel = {};
        back();

        QStringList took;
        if ((flags & Banner) && !popups->banner) took << "banner";
        if ((flags & Side) && !side->isActive()) took << "side menu";
        if ((flags & Page) && asked == QStringList("1")) took << "overlay page";
        for (const auto& [taking, name] : {std::pair(menu, "menu"), {profile, "profile"}, {room, "room"}})
            if (taking->backs) {
                took << name;
                EXPECT_EQ(manager->ActivePanel, taking);
            }
        if (took.isEmpty()) took << "nobody";
        EXPECT_EQ(took.join(','), taker);
        EXPECT_EQ(plain->backs, 0);
    }
    // Nobody wants it among the pages: all are asked, in order
    asked.clear();
    back();
    EXPECT_EQ(asked, QStringList({"1", "3"}));
    Q_UNUSED(friends)

    // A panel drawn above wins whatever its place, also in the popups' layer
    menu->object()->setActive(true);
    profile->object()->setActive(true);
    room->object()->setActive(true);
    profile->object()->setZ(host::ScreenCanvas::PopupOrder);
    profile->backs = 0;
    back();
    EXPECT_EQ(profile->backs, 1);
}
