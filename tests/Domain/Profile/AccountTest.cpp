#include "Domain/Profile/ContactPanels.h"
#include "Domain/Profile/Legacy/OldProfilePanels.h"
#include "Domain/Profile/OnboardingPanels.h"
#include "Domain/Profile/ProfilePicturesListView.h"
#include "Domain/Profile/UserProfileEditPanel.h"
#include "Domain/Profile/UserProfilePanel.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "UI/Popups/PopupManager.h"

namespace {

class AccountTest : public LobbyTest {
protected:
    int codeSentTo(const QString& address) {
        int code = 0;
        server().run([&](platform::World& world) { code = world.logins.codeSentTo(address); });
        return code;
    }
    //! The account as the server keeps it.
    User stored() {
        User user;
        server().run(
            [&](platform::World& world) { user = world.accounts.get(root().userData->user->Id).user; });
        return user;
    }
    void openEditor() {
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        UiManager::Instance()->ShowPanel(PanelType::PanelUserProfile200);
        user().wait(0.5);
        shot("11-profile");
        ASSERT_TRUE(user().click("editProfile"));
        ASSERT_TRUE(waitFor(PanelType::PanelUserProfileEdit201));
        user().wait(0.5);
    }
    void replace(const char* field, const QString& text) {
        ASSERT_TRUE(user().click(field));
        user().wait(0.1);
        for (int i = 0; i < 80; ++i) {
            user().key(Qt::Key_Delete);
            user().key(Qt::Key_Backspace);
        }
        user().type(text);
    }
};

TEST_F(AccountTest, ANewcomerBecomesSomebodyAndStaysSo) {
    asksNewcomers = true;
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelProfileFirstUpdate207));
    user().wait(1);
    ASSERT_TRUE(user().click("face1"));
    replace("firstName", "لیلا");
    user().wait(0.5);
    shot("37-first-profile");
    ASSERT_TRUE(user().click("firstDone"));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    EXPECT_EQ(stored().Name, "لیلا");
    EXPECT_EQ(stored().Gender, 2);
    EXPECT_TRUE(stored().Avatar.endsWith("avatar-02.png"));

    openEditor();
    shot("38-profile-edit");
    // An address, with its code
    ASSERT_TRUE(user().click("editEmail"));
    ASSERT_TRUE(waitFor(PanelType::PanelProfileUpdateEmail206));
    user().wait(0.3);
    ASSERT_TRUE(user().click("sendCode"));
    EXPECT_TRUE(sees("ایمیل معتبر نیست"));
    ASSERT_TRUE(user().click("contactAddress"));
    user().type("leila@example.com");
    ASSERT_TRUE(user().click("sendCode"));
    ASSERT_TRUE(user().waitFor("contactCode"));
    const int code = codeSentTo("leila@example.com");
    ASSERT_TRUE(user().click("contactCode"));
    user().type(QString::number(code == 9999 ? 1000 : code + 1));
    ASSERT_TRUE(user().click("verifyCode"));
    EXPECT_TRUE(sees("کد واردشده اشتباه است."));
    shot("36-contact");
    // What is typed into the first field now changes nothing: the code proves where it went
    panel<ContactPanel>(PanelType::PanelProfileUpdateEmail206)->setProperty("address", "other@example.com");
    ASSERT_TRUE(user().click("contactCode"));
    user().type(QString::number(code));
    ASSERT_TRUE(user().click("verifyCode"));
    ASSERT_TRUE(user().waitFor([&] { return !isShown(PanelType::PanelProfileUpdateEmail206); }));
    EXPECT_EQ(stored().Email, "leila@example.com");
    EXPECT_EQ(root().userData->user->Email, "leila@example.com");

    // A picture for coins
    server().run([&](platform::World& world) {
        world.wallet.add(root().userData->user->Id, platform::Unit::Coin, 50'000, "test");
    });
    ASSERT_TRUE(user().click("editPicture"));
    ASSERT_TRUE(waitFor(PanelType::PanelUserProfilePicChoice203));
    ASSERT_TRUE(user().waitFor("picture1"));
    user().wait(0.5);
    auto& gallery = *panel<UserProfilePicChoicePanel>(PanelType::PanelUserProfilePicChoice203)->gallery();
    gallery.select(7);
    user().wait(0.3);
    shot("35-pictures");
    ASSERT_TRUE(user().click("takePicture"));
    ASSERT_TRUE(tap("بله"));
    ASSERT_TRUE(user().waitFor([&] { return !isShown(PanelType::PanelUserProfilePicChoice203); }));
    EXPECT_TRUE(stored().Avatar.endsWith("avatar-07.png"));
    EXPECT_TRUE(isShown(PanelType::PanelUserProfileEdit201));

    // The form
    replace("profileName", "لیلا پارسا");
    auto* edit = panel<UserProfileEditPanel>(PanelType::PanelUserProfileEdit201);
    edit->property("datePicker").value<PersianDatePicker*>()->SetFromGregorianDate(DateTime(1995, 7, 4));
    ASSERT_TRUE(user().click("saveProfile"));
    ASSERT_TRUE(waitFor(PanelType::PanelUserProfile200));
    EXPECT_EQ(stored().Name, "لیلا پارسا");
    EXPECT_EQ(stored().BirthDate, DateTime(1995, 7, 4));

    asksNewcomers = false;
    start(); // the device remembers
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    EXPECT_EQ(root().userData->user->Name, "لیلا پارسا");
    EXPECT_EQ(root().userData->user->Email, "leila@example.com");
}

TEST_F(AccountTest, RefusalsLoseNothing) {
    start();
    openEditor();
    auto* edit = panel<UserProfileEditPanel>(PanelType::PanelUserProfileEdit201);
    const QString before = root().userData->user->Name;

    server().run([&](platform::World& world) {
        const int id = root().userData->user->Id;
        EXPECT_TRUE(world.wallet.spend(id, platform::Unit::Gem, world.wallet.amount(id, platform::Unit::Gem),
                                       "test"));
    });

    // Whoever comes back from another page finds what was typed
    replace("profileName", "بهار");
    ASSERT_TRUE(user().click("editPicture"));
    ASSERT_TRUE(user().waitFor("picture1"));
    auto& gallery = *panel<UserProfilePicChoicePanel>(PanelType::PanelUserProfilePicChoice203)->gallery();
    gallery.select(12);
    ASSERT_TRUE(user().click("takePicture"));
    ASSERT_TRUE(tap("بله"));
    EXPECT_TRUE(sees("موجودی کافی نیست."));
    ASSERT_TRUE(user().click("closePictures"));
    EXPECT_EQ(edit->property("name"), "بهار");

    server().faults().add({.status = 500});
    ASSERT_TRUE(user().click("saveProfile"));
    EXPECT_TRUE(sees("خطلا در ذخیره اطلاعات"));
    EXPECT_TRUE(isShown(PanelType::PanelUserProfileEdit201));
    EXPECT_EQ(root().userData->user->Name, before);
    EXPECT_EQ(edit->property("name"), "بهار");
    server().faults().clear();

    ASSERT_TRUE(user().waitFor([] { return !PopupManager::Instance()->IsLoadingActive(); }));

    // A name that somebody has: the way in goes on, with the old one
    auto* username = panel<UserProfileUpdateUsernamePanel>(PanelType::PanelProfileUpdateUsername204);
    QString taken;
    server().run([&](platform::World& world) {
        taken = "Taken77";
        world.accounts.get(platform::Accounts::FirstPlayer).user.Username = taken;
    });
    int done = 0;
    username->setButtonClickCallback = [&] { ++done; };
    UiManager::Instance()->ShowPanelOnThisPanel(PanelType::PanelProfileUpdateUsername204);
    user().wait(0.3);
    username->UsernameInputFieldChanged("Taken-۷ 77!");
    EXPECT_EQ(username->username(), taken);
    shot("username");
    const QString own = root().userData->user->Username;
    ASSERT_TRUE(user().click("usernameDone"));
    ASSERT_TRUE(user().waitFor([&] { return done == 1; }));
    EXPECT_TRUE(username->property("refused").toBool());
    EXPECT_EQ(root().userData->user->Username, own);
}

TEST_F(AccountTest, TheOlderPagesStillWork) {
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    UiManager* panels = UiManager::Instance();
    panels->typeShowProfile = UiManager::TypeShowProfileEnum::ViewProfile_User;
    panels->ShowPanel(PanelType::PanelViewProfile);
    auto* profile = panel<PanelViewProfile>(PanelType::PanelViewProfile);
    ASSERT_TRUE(user().waitFor([&] { return !profile->property("games").toList().isEmpty(); }));
    user().wait(0.3);
    shot("old-profile");

    // A day that does not exist leaves the birth date alone; the rest is taken
    root().userData->user->BirthDate = DateTime(1990, 3, 4);
    panels->ShowPanel(PanelType::PanelEditProfile);
    user().wait(0.3);
    shot("old-edit");
    auto* edit = panel<PanelEditProfile>(PanelType::PanelEditProfile);
    EXPECT_EQ(edit->day, 4);
    edit->name = "کیان";
    edit->month = 2;
    edit->day = 31;
    edit->gender = 0;
    edit->Save();
    EXPECT_EQ(root().userData->user->Name, "کیان");
    EXPECT_EQ(root().userData->user->Gender, 2);
    EXPECT_EQ(root().userData->user->BirthDate, DateTime(1990, 3, 4));
}

TEST_F(AccountTest, TheCalendarHasOnlyDaysThatExist) {
    EXPECT_EQ(UserProfileEditPanel::ConvertDateTimeTo_Shamsi(DateTime(2000, 10, 10)),
              QList<int>({1379, 7, 19}));
    EXPECT_EQ(UserProfileEditPanel::ConvertToMiladi(1379, 7, 19), DateTime(2000, 10, 10));
    EXPECT_EQ(UserProfileEditPanel::ConvertToMiladi(1379, 7, 31),
              UserProfileEditPanel::ConvertToMiladi(1379, 7, 30));
}

} // namespace
