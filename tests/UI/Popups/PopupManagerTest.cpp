#include "PopupFixture.h"

#include "UI/Popups/DialogPopup.h"
#include "UI/Popups/LoadingPopup.h"
#include "UI/Popups/LoadingScope.h"
#include "UI/Popups/ToastPopup.h"

#include <QCoro/QCoroTask>

using enum PopupPriority;

static DialogRequest dialog(const QString& title, PopupPriority priority = Normal) {
    return DialogRequest::Create(title, "؟").AddButton("OK").SetPriority(priority);
}

TEST_F(PopupTest, DialogsComeByPriorityAndBannersAfterThem) {
    popups->ShowDialog(dialog("first"));
    popups->ShowBanner(BannerRequest("games/hokm").SetTitle("banner"));
    popups->ShowDialog(dialog("low", Low));
    popups->ShowDialog(dialog("critical", Critical));
    popups->ShowDialog(dialog("normal 1"));
    popups->ShowDialog(dialog("normal 2"));
    EXPECT_EQ(popups->DialogQueueCount(), 4);
    for (int i = 0; i < 5; ++i) {
        EXPECT_FALSE(popups->HasActiveBanner());
        loop.stepFor(0.4);
        click("OK");
        loop.stepFor(0.4);
    }
    EXPECT_EQ(takeShown(), QStringList({"first", "critical", "normal 1", "normal 2", "low", "banner"}));
    EXPECT_TRUE(popups->HasActiveBanner());

    // And the other way round: a critical dialog waits for the last banner
    popups->ShowDialog(dialog("dialog", Critical));
    popups->ShowBanner(BannerRequest("games/uno").SetTitle("banner 2").SetPriority(Low));
    for (int i = 0; i < 2; ++i) {
        loop.stepFor(0.4);
        popups->CloseCurrentBanner();
        loop.stepFor(0.4);
    }
    EXPECT_EQ(takeShown(), QStringList({"banner 2", "dialog"}));
}

TEST_F(PopupTest, DialogAnswers) {
    QStringList calls;
    const auto notes = [&](const QString& what) {
        return OwnedCallback{&loop, [&calls, what] { calls << what; }};
    };
    const OwnedCallback fails{&loop, [&] {
                                  calls << "fails";
                                  throw std::runtime_error("broken action");
                              }};
    const auto open = [&](const DialogRequest& request) {
        popups->ShowDialog(request);
        loop.stepFor(0.4);
    };
    const auto taken = [&] {
        loop.stepFor(0.4);
        return std::exchange(calls, {});
    };

    open(DialogRequest::Create("دوباره؟")
             .AddButton("خروج", DialogButtonStyle::Red, notes("quit"))
             .AddButton("صبر", DialogButtonStyle::Blue, notes("wait"), false)
             .AddButton("بسته", DialogButtonStyle::Disable, notes("never"))
             .AddButton("چهارم", DialogButtonStyle::Blue, notes("fourth"))
             .SetCloseOnBackground(false));
    EXPECT_FALSE(button("چهارم"));
    click("بسته");
    click("صبر");
    user.click(QPointF(270, 20));
    EXPECT_EQ(taken(), QStringList({"wait"}));
    EXPECT_TRUE(popups->HasActiveDialog());
    click("خروج");
    EXPECT_EQ(taken(), QStringList({"quit"}));
    EXPECT_FALSE(popups->HasActiveDialog());

    // A background tap is neither answer
    open(DialogRequest::Confirm("بازی", "شروع؟", notes("yes"), notes("no")));
    user.click(QPointF(270, 20));
    EXPECT_EQ(taken(), QStringList());
    EXPECT_FALSE(popups->HasActiveDialog());

    // An action that throws neither keeps the dialog nor the turn
    open(DialogRequest::Alert("خطا", "!", "باشه", fails));
    popups->ShowBanner("games/hokm", notes("banner"));
    click("باشه");
    EXPECT_EQ(taken(), QStringList({"fails"}));
    EXPECT_FALSE(popups->HasActiveDialog());
    EXPECT_TRUE(popups->HasActiveBanner());
    EXPECT_EQ(user.find("below")->property("clicks"), 0);
}

TEST_F(PopupTest, CallbacksEndWithTheirOwner) {
    int calls = 0;
    auto* screen = new host::SceneObject(scenes.rootAt(0));
    popups->ShowAlert("a", "b", "باشه", {screen, [&] { ++calls; }});
    popups->ShowAlert("a", "b", "بعدی", {screen, [&]() -> QCoro::Task<> {
                                             co_await loop.nextFrame();
                                             ++calls;
                                             throw std::runtime_error("in a task");
                                         }});
    loop.stepFor(0.4);
    screen->remove();
    click("باشه");
    loop.stepFor(0.8);
    click("بعدی");
    loop.stepFor(0.4);
    EXPECT_EQ(calls, 0);
    EXPECT_FALSE(popups->HasActiveDialog());
}

TEST_F(PopupTest, LoadingServesAllAndKeepsItsTime) {
    const LoadingRequest quick("A"), slow = LoadingRequest("B").SetShowTime(2);
    popups->ShowLoading(quick);
    loop.stepFor(0.1);
    popups->ShowLoading(slow);
    loop.stepFor(0.4);
    popups->HideLoading(quick);
    loop.stepFor(0.1);
    popups->HideLoading(slow);
    loop.stepFor(1.3); // 1.9 s since it came up
    EXPECT_TRUE(popups->IsLoadingActive());
    EXPECT_EQ(scenes.findAll<LoadingPopup>().size(), 1u);
    loop.stepFor(0.35);
    EXPECT_FALSE(popups->IsLoadingActive());

    // Asked for again while it fades out, it comes back and stays
    popups->ShowLoading();
    loop.stepFor(0.5);
    popups->HideLoading();
    loop.stepFor(0.1);
    popups->ShowLoading(quick);
    loop.stepFor(3);
    EXPECT_TRUE(popups->IsLoadingActive());
    popups->HideLoading(quick);
    loop.stepFor(0.3);
    EXPECT_FALSE(popups->IsLoadingActive());
}

TEST_F(PopupTest, LoadingEndsWithFailedAndCancelledWork) {
    int hidden = 0;
    const auto fails = [&]() -> QCoro::Task<> {
        const LoadingScope loading(LoadingRequest("در حال ورود...").SetOnHide({&loop, [&] { ++hidden; }}));
        co_await loop.nextFrame();
        throw std::runtime_error("no network");
    };
    host::detach(fails);
    auto* screen = new host::SceneObject(scenes.rootAt(0));
    struct Idle : host::SceneComponent {};
    screen->add<Idle>()->startRoutine([]() -> host::Routine {
        const LoadingScope loading("در حال ارسال...");
        co_await host::seconds(100);
    });
    loop.stepFor(0.8);
    EXPECT_EQ(hidden, 1);
    EXPECT_TRUE(popups->IsLoadingActive()) << "the other one still works";
    screen->remove();
    loop.stepFor(0.4);
    EXPECT_FALSE(popups->IsLoadingActive());

    // The cancel button ends every reason, once each
    QStringList calls;
    const auto notes = [&](const QString& what) {
        return OwnedCallback{&loop, [&calls, what] { calls << what; }};
    };
    popups->ShowLoading(
        LoadingRequest("A").SetCancellable(true).SetCancelCallback(notes("cancel A")).SetOnHide(notes("A")));
    popups->ShowLoading(LoadingRequest("B").SetCancelCallback(notes("never")).SetOnHide(notes("B")));
    loop.stepFor(0.5);
    click("لغو");
    loop.stepFor(0.3);
    EXPECT_EQ(calls, QStringList({"cancel A", "A", "B"}));
    EXPECT_FALSE(popups->IsLoadingActive());
}

TEST_F(PopupTest, ToastsFillTheirSlotsAndMoveUp) {
    for (int i = 1; i <= 5; ++i)
        popups->ShowToast(QString::number(i), i == 1 ? 1.0 : 2.0);
    EXPECT_EQ(popups->ActiveToastCount(), 3);
    EXPECT_EQ(popups->ToastQueueCount(), 2);
    const auto places = [&] {
        QStringList list;
        for (const ToastPopup* toast : scenes.findAll<ToastPopup>())
            list << QString("%1@%2").arg(toast->message()).arg(qRound(toast->popupRect->y()));
        list.sort();
        return list;
    };
    EXPECT_EQ(places(), QStringList({"1@0", "2@124", "3@248"}));
    loop.stepFor(1.7); // the first has gone, the others have moved up
    EXPECT_EQ(places(), QStringList({"2@0", "3@124", "4@248"}));
    popups->HideAllToasts();
    loop.stepFor(0.4);
    EXPECT_EQ(places(), QStringList({"5@0"})) << "waiting ones still come";
    popups->HideAllPopups();
    loop.stepFor(0.7);
    EXPECT_FALSE(popups->HasActivePopup());
}

TEST_F(PopupTest, ToastsMakeRoomForANotification) {
    const auto placeOf = [this](const char* text) {
        const QQuickItem* words = user.findText(text);
        return words ? words->mapRectToScene(words->boundingRect()) : QRectF();
    };
    popups->ShowToast("toast", 9);
    loop.stepFor(0.5);
    const QRectF alone = placeOf("toast");
    popups->ShowNotification("title", "message", 2);
    loop.stepFor(0.5);
    EXPECT_LT(placeOf("message").bottom(), placeOf("toast").top());
    loop.stepFor(3);
    EXPECT_EQ(placeOf("toast"), alone);
    EXPECT_LT(alone.bottom(), 0.08 * window.height()) << "no lower than a page's title";
}

TEST_F(PopupTest, NotificationsFollowOneAnother) {
    QStringList calls;
    const auto notes = [&](const QString& what) {
        return OwnedCallback{&loop, [&calls, what] { calls << what; }};
    };
    popups->ShowNotification("یک", "", notes("click 1"), notes("gone 1"));
    popups->ShowNotification("دو", "", notes("click 2"), notes("gone 2"), 1);
    loop.stepFor(0.4);
    user.click(QPointF(270, 60));
    EXPECT_EQ(calls, QStringList({"click 1"}));
    loop.stepFor(0.4);
    EXPECT_EQ(std::exchange(calls, {}), QStringList({"click 1", "gone 1"}));
    EXPECT_EQ(takeShown(), QStringList({"یک", "دو"}));
    loop.stepFor(1.4); // this one goes by itself
    EXPECT_EQ(calls, QStringList({"gone 2"}));
    EXPECT_FALSE(popups->HasActiveNotification());
}

TEST_F(PopupTest, PopupsOutliveTheSceneOnTopAndLieAboveIt) {
    scenes.add("Game", QUrl("qrc:/qt/qml/Velk/Host/Host/Scene/EmptyScene.qml"));
    ASSERT_TRUE(scenes.load("Game"));
    popups->ShowAlert("a", "b", "باشه");
    loop.stepFor(0.4);
    auto* cover = new QQuickItem(scenes.rootAt(1));
    cover->setSize({540, 960});
    cover->setAcceptedMouseButtons(Qt::LeftButton);
    click("باشه");
    loop.stepFor(0.4);
    EXPECT_FALSE(popups->HasActiveDialog()) << "the game's page took the click";
}

struct SeveralDialogsTest : PopupTest {
    SeveralDialogsTest() : PopupTest("SeveralDialogs.qml") {}
};

TEST_F(SeveralDialogsTest, StandTogetherAndOnlyAFewAreKept) {
    for (int i = 0; i < 7; ++i)
        popups->ShowDialog(dialog(QString::number(i)));
    loop.stepFor(0.4);
    EXPECT_EQ(scenes.findAll<DialogPopup>().size(), 7u);
    for (int i = 0; i < 7; ++i) {
        EXPECT_TRUE(popups->HasActiveDialog());
        popups->CloseCurrentDialog(); // the newest
        loop.stepFor(0.4);
    }
    EXPECT_FALSE(popups->HasActiveDialog());
    EXPECT_EQ(scenes.findAll<DialogPopup>(true).size(), 5u);
}

//! Without a manager in the scene one is made; it shows nothing, and keeps no kind waiting.
TEST(PopupManagerAlone, IsMadeWithoutTemplates) {
    host::FrameLoop loop{host::FrameLoop::Mode::ByHand};
    QQmlEngine engine;
    engine.addImportPath("qrc:/qt/qml");
    QQuickItem stage;
    host::Scenes scenes{engine, &stage};
    PopupManager* popups = PopupManager::Instance();
    EXPECT_EQ(popups->object()->objectName(), "PopupManager");
    popups->ShowAlert("a", "b");
    popups->ShowBanner("c");
    popups->ShowLoading();
    popups->ShowToast("d");
    popups->ShowNotification("e", "f");
    EXPECT_FALSE(popups->HasActivePopup());
    EXPECT_EQ(popups->DialogQueueCount() + popups->BannerQueueCount() + popups->ToastQueueCount(), 0);
}
