#include "Core/Device/AppDevice.h"
#include "Host/Device/RecordingDevice.h"
#include "Host/Log/Log.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Lobby/Menu/RateUsPopup.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Lobby/Shared/Sight.h"
#include "Lobby/Support/Chat/GoftinoManager.h"
#include "Lobby/Support/Contact/ContactAddresses.h"
#include "Lobby/Support/Reports/ReportBugPanel.h"
#include "Storage/GamesManager.h"
#include "UI/Popups/PopupManager.h"

#include <gmock/gmock.h>

#include <QClipboard>
#include <QGuiApplication>

namespace {

using testing::ElementsAre;
using namespace Qt::StringLiterals;

class SupportTest : public LobbyTest {
protected:
    SupportTest() { kept = std::exchange(appDevice(), device.device()); }
    ~SupportTest() override {
        stop();
        appDevice() = kept;
    }
    void SetUp() override { enter(); }
    void enter(bool isOffline = false) {
        start();
        if (isOffline) {
            ASSERT_TRUE(tap("آفلاین"));
        }
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        menu = panel<MainMenuPanel>(PanelType::PanelMainMenu20);
        menu->selectTab(MainMenuPanel::Support);
        ASSERT_TRUE(user().waitFor("supportChat"));
        user().wait(0.5);
    }
    bool write(const QString& field, const QString& text) {
        if (!user().click(field)) return false;
        user().type(text);
        return true;
    }
    bool paste(const QString& field, const QString& text) {
        if (!user().click(field)) return false;
        QGuiApplication::clipboard()->setText(text);
        return QMetaObject::invokeMethod(window().activeFocusItem(), "paste");
    }
    //! What the support service has, the oldest first.
    std::vector<std::string> chat(int* conversations = nullptr) {
        std::vector<std::string> texts;
        server().run([&](platform::World& world) {
            const auto& all = world.supportChat.conversations();
            if (conversations) *conversations = int(all.size());
            if (!all.isEmpty())
                for (const auto& message : all.first().messages)
                    texts.push_back(message.content.toStdString());
        });
        return texts;
    }
    QList<ReportBug> reports() {
        QList<ReportBug> all;
        server().run([&](platform::World& world) { all = world.bugReports.reports(); });
        return all;
    }

    host::RecordingDevice device;
    host::Device kept;
    MainMenuPanel* menu = nullptr;
};

struct AddressesOfARelease {
    AddressesOfARelease() { set("+982100000000"_L1, "support@velk.example"_L1, "https://velk.example"_L1); }
    ~AddressesOfARelease() { set({}, {}, {}); }
    static void set(QLatin1StringView phone, QLatin1StringView email, QLatin1StringView telegram) {
        ContactAddresses::Phone = phone;
        ContactAddresses::Email = email;
        ContactAddresses::Telegram = telegram;
    }
};

TEST_F(SupportTest, WritesToTheSupportAndGetsAnAnswer) {
    QStringList lines;
    const auto log = host::onLog([&](const host::LogEntry& entry) { lines.append(entry.text); });
    shot("50-support");
    server().run(
        [](platform::World& world) { world.server.settings.supportAnswer = std::chrono::seconds(1); });
    ASSERT_TRUE(user().click("supportChat"));
    ASSERT_TRUE(sees("سلام چه کمکی از دستم بر میاد؟"));
    ASSERT_TRUE(user().waitFor([&] { return chat().size() == 1; }));
    ASSERT_TRUE(user().click("sendMessage"));
    EXPECT_TRUE(sees("متن پیام را وارد کنید"));
    ASSERT_TRUE(write("messageField", "my coins are gone"));
    ASSERT_TRUE(user().click("sendMessage"));
    EXPECT_TRUE(sees("my coins are gone"));
    // The support answers, but the user writes on before the page hears of it
    user().wait(1.2);
    ASSERT_TRUE(write("messageField", "since yesterday"));
    ASSERT_TRUE(user().click("sendMessage"));
    EXPECT_TRUE(sees("since yesterday"));
    const auto answersNoMore = [](platform::World& world) {
        world.server.settings.supportAnswer = std::chrono::hours(1);
    };
    server().run(answersNoMore);
    // The first conversation is polled too
    EXPECT_TRUE(user().waitFor([&] { return user().findText("سلام! پیامت رسید و ثبت شد."); }, 20));
    const auto shownTexts = [&] {
        const auto* rows =
            panel<PanelBase>(PanelType::Panel_Support)->property("chatscene").value<ChatScene*>()->rows();
        std::vector<std::string> texts;
        for (int row = 0; row < rows->rowCount(); ++row)
            texts.push_back(rows->at(row).message.toStdString());
        return texts;
    };
    EXPECT_THAT(shownTexts(), ElementsAre("since yesterday", testing::StartsWith("سلام! پیامت"),
                                          "my coins are gone", testing::StartsWith("سلام چه کمکی")));
    EXPECT_EQ(panel<PanelBase>(PanelType::Panel_Support)->property("seenFrom"), 2)
        << "who has answered has read what was there";
    user().wait(0.3);
    shot("51-support-chat");
    const auto yOf = [&](const char* path) { return user().find(path)->mapToScene({}).y(); };
    EXPECT_LT(yOf("ownMessage"), yOf("supportMessage") + 2000);
    EXPECT_EQ(user().findText("[Velk]"), nullptr);

    // After a restart the conversation is the same, also for who started without the server
    for (const bool isOffline : {false, true}) {
        if (isOffline) stopPlatform();
        enter(isOffline);
        if (isOffline) {
            startPlatformAgain();
            server().run(answersNoMore);
        }
        ASSERT_TRUE(user().click("supportChat"));
        EXPECT_TRUE(sees("my coins are gone"));
    }
    int conversations = 0;
    EXPECT_THAT(chat(&conversations),
                ElementsAre(testing::StartsWith("[Velk]\nUserName:["), "my coins are gone",
                            testing::StartsWith("سلام!"), "since yesterday"));
    EXPECT_EQ(conversations, 1);
    EXPECT_TRUE(lines.filter("my coins are gone").isEmpty()) << "what people write is not logged";
    EXPECT_TRUE(lines.filter(Goftino::LocalKey).isEmpty());
}

TEST_F(SupportTest, ThePanelsOwnRequestsOpenWriteAndRead) {
    server().faults().add({.route = "/v1/create_chat", .times = 1, .status = 500}); // the page's usual one
    server().run(
        [](platform::World& world) { world.server.settings.supportAnswer = std::chrono::seconds(0); });
    QStringList lines;
    const auto log = host::onLog([&](const host::LogEntry& entry) { lines.append(entry.text); });
    ASSERT_TRUE(user().click("supportChat"));
    ASSERT_TRUE(user().waitFor([&] { return !lines.filter("Send Message Error").isEmpty(); }));
    auto* page = panel<GoftinoManager>(PanelType::Panel_Support);
    const auto finish = [&](QCoro::Task<> work) { return user().waitFor([&] { return work.isReady(); }); };
    ASSERT_TRUE(finish(page->GetUserData()));
    EXPECT_TRUE(root().userData->localData.goftinodata);
    ASSERT_TRUE(finish(page->SendMessageCoroutine("hello")));
    EXPECT_TRUE(sees("hello"));
    ASSERT_TRUE(finish(page->UpdateChat(0.3)));
    EXPECT_TRUE(sees("سلام! پیامت رسید و ثبت شد.", 2));
}

TEST_F(SupportTest, AConversationIsOpenedOnceHoweverOftenThePageIs) {
    // Longer than it all takes: reading a conversation would take the key
    server().faults().add({.route = "/v1/create_chat", .times = 1, .delayMs = 4000});
    for (int i = 0; i < 3; ++i) {
        ASSERT_TRUE(user().click("supportChat"));
        user().wait(0.2);
        user().key(Qt::Key_Escape);
        user().wait(0.2);
        EXPECT_FALSE(isShown(PanelType::Panel_Support));
    }
    EXPECT_TRUE(user().waitFor([&] { return root().userData->localData.goftinodata.has_value(); }));
    int conversations = 0;
    chat(&conversations);
    EXPECT_EQ(conversations, 1);

    // A lost answer: the text stays, and goes out once
    ASSERT_TRUE(user().click("supportChat"));
    ASSERT_TRUE(isFree());
    server().faults().add({.route = "/v1/send_message_from_user", .times = 1, .status = 500});
    ASSERT_TRUE(write("messageField", "hello"));
    ASSERT_TRUE(user().click("sendMessage"));
    auto* page = panel<GoftinoManager>(PanelType::Panel_Support);
    ASSERT_TRUE(user().waitFor([&] { return !page->property("isSending").toBool(); }));
    EXPECT_EQ(page->property("user_messege").toString(), "hello");
    page->SendMessageToGoftino();
    page->SendMessageToGoftino();
    ASSERT_TRUE(user().waitFor([&] { return page->property("user_messege").toString().isEmpty(); }));
    const auto texts = chat();
    EXPECT_EQ(std::count(texts.begin(), texts.end(), "hello"), 1);
}

TEST_F(SupportTest, AllThatTheFieldTakesArrivesAlsoWhereTheServiceHasForgottenTheConversation) {
    const auto forget = [&] {
        server().run([](platform::World& world) {
            const_cast<QList<platform::SupportConversation>&>(world.supportChat.conversations()).clear();
        });
    };
    ASSERT_TRUE(user().click("supportChat"));
    ASSERT_TRUE(user().waitFor([&] { return root().userData->localData.goftinodata.has_value(); }, 30));
    ASSERT_TRUE(paste("messageField", QString("abcd ").repeated(1100)));
    ASSERT_TRUE(user().click("sendMessage"));
    const QString taken = QString("abcd ").repeated(1000);
    EXPECT_TRUE(sees(taken, 30));
    EXPECT_THAT(chat(), testing::Contains(taken.toStdString()));

    // Forgotten while he writes
    forget();
    replace("messageField", "hello");
    ASSERT_TRUE(user().click("sendMessage"));
    EXPECT_TRUE(user().waitFor([&] { return chat().size() >= 2; }, 30));
    EXPECT_THAT(chat(), testing::IsSupersetOf<testing::Matcher<std::string>>(
                            {testing::StartsWith("[Velk]\nUserName:["), "hello"}));

    // And while the app is closed: the new one is kept
    forget();
    for (int start = 0; start < 2; ++start) {
        enter();
        ASSERT_TRUE(user().click("supportChat"));
        ASSERT_TRUE(sees("سلام چه کمکی از دستم بر میاد؟", 30));
    }
    int conversations = 0;
    chat(&conversations);
    EXPECT_EQ(conversations, 1);
}

TEST_F(SupportTest, ALongReportReachesTheChatOfSomebodyWhoNeverOpenedIt) {
    menu->MenuItemReportBugButtonClick();
    ASSERT_TRUE(user().waitFor("reportGame9"));
    user().wait(1);
    ASSERT_TRUE(user().click("reportGame9"));
    ASSERT_TRUE(tap("قوانین بازی درست اجرا نشد"));
    user().wait(0.5);
    ASSERT_TRUE(paste("reportText", QString("abcd ").repeated(1000)));
    ASSERT_TRUE(write("reportContact", "a@example.com"));
    ASSERT_TRUE(user().click("sendReport"));
    ASSERT_TRUE(user().waitFor([&] { return chat().size() == 2; }, 30));
    EXPECT_EQ(reports().value(0).Body.size(), 5000);
    const QString copy = QString::fromStdString(chat().back());
    EXPECT_EQ(copy.size(), 5000);
    EXPECT_THAT(chat().back(), testing::AllOf(testing::HasSubstr("\nBody:[abcd abcd"),
                                              testing::HasSubstr("\nExtraData:[a@example.com]\n"),
                                              testing::HasSubstr("\nBundleVersionCode:[")));
}

TEST(SupportChatDates, AreByThePersianCalendarWithoutLeadingZeros) {
    EXPECT_EQ(GoftinoManager::Setfrom_dateForSendToGoftino("2024-12-20T09:05:07"), "1403-9-30T9:5:7");
    EXPECT_EQ(GoftinoManager::Setfrom_dateForSendToGoftino({}), "0-0-0T00:00:00");
}

TEST_F(SupportTest, ReportsABugWithACopyForTheChat) {
    ASSERT_TRUE(user().click("supportChat")); // opens the conversation that takes the copy
    ASSERT_TRUE(user().waitFor([&] { return chat().size() == 1; }));
    user().key(Qt::Key_Escape);
    menu->MenuItemReportBugButtonClick();
    ASSERT_TRUE(user().waitFor("reportGame9"));
    user().wait(1);
    shot("52-bug-report");
    // Back leaves the report, and nothing else
    user().key(Qt::Key_Escape);
    user().wait(0.5);
    EXPECT_FALSE(ReportBugPanel::Instance()->property("isOpen").toBool());
    EXPECT_FALSE(menu->isMenuOpen());
    EXPECT_EQ(menu->currentTab(), MainMenuPanel::Support);
    menu->MenuItemReportBugButtonClick();
    ASSERT_TRUE(user().waitFor("reportGame9"));
    user().wait(0.5);
    EXPECT_TRUE(sees("مشکلات عمومی", 0.1));
    ASSERT_TRUE(user().click("reportGame9"));
    user().wait(0.5);
    shot("52-bug-report-category");
    ASSERT_TRUE(tap("قوانین بازی درست اجرا نشد"));
    user().wait(0.5);
    ASSERT_TRUE(write("reportText", "wrong trick"));
    shot("52-bug-report-text");

    // The room of the game that is being played goes along, and not with later ones
    auto game = std::make_shared<Game>();
    game->room = std::make_shared<Room>();
    game->room->Id = 77;
    auto present = std::make_shared<Present>();
    present->Id = 5;
    present->UserId = root().userData->user->Id;
    game->room->Presents = {present};
    root().gamesManager->ActiveGame = game;
    auto& wizard = *ReportBugPanel::Instance();
    wizard.CenterPanel03DescriptionSendButtonClick();
    wizard.CenterPanel03DescriptionSendButtonClick();
    EXPECT_TRUE(sees("گزارش شما با موفقیت ارسال شد !"));
    root().gamesManager->ActiveGame.reset();
    ASSERT_TRUE(isFree());
    EXPECT_FALSE(wizard.property("isOpen").toBool());
    ASSERT_EQ(reports().size(), 1);
    EXPECT_EQ(reports().first().IdRoom, 77);
    EXPECT_EQ(reports().first().IdPresent, 5);
    ASSERT_TRUE(user().waitFor([&] { return chat().size() == 2; }));
    EXPECT_THAT(chat().back(), testing::AllOf(testing::StartsWith("[Velk]\nIdReportBugCategory:["),
                                              testing::HasSubstr("\nBody:[wrong trick]\n"),
                                              testing::HasSubstr("\nGameId:[9]\n"),
                                              testing::HasSubstr("\nExtraData:[]\nStateIn:[ ]\n")));

    // Refused: the words stay for another try
    server().faults().add({.route = "/api/v2/bug-reports", .status = 500});
    wizard.ShowPanel();
    wizard.ReportBugCategoryButtonClick(9);
    wizard.ReportBugCategoryDescriptionButtonClick(reports().first().IdReportBugCategory);
    user().wait(0.6);
    ASSERT_TRUE(write("reportText", "again"));
    ASSERT_TRUE(user().click("sendReport"));
    EXPECT_TRUE(sees("ارسال گزارش شما با مشکل مواجه شد !"));
    EXPECT_EQ(wizard.property("descriptionInputField").toString(), "again");
    server().faults().clear();
    ASSERT_TRUE(isFree());
    ASSERT_TRUE(user().waitFor([&] { return chat().size() == 3; }));

    // The next report is begun before the answer comes, and stays
    wizard.CenterPanel03DescriptionSendButtonClick();
    wizard.HidePanel();
    wizard.ShowPanel();
    wizard.ReportBugCategoryButtonClick(0);
    wizard.ReportBugCategoryDescriptionButtonClick(1);
    ASSERT_TRUE(user().waitFor([&] { return chat().size() == 4; }));
    ASSERT_EQ(reports().size(), 2);
    EXPECT_EQ(reports().last().IdRoom, std::nullopt);
    EXPECT_TRUE(wizard.property("isOpen").toBool());
    EXPECT_THAT(chat().back(),
                testing::AllOf(testing::HasSubstr("\nBody:[again]\n"), testing::HasSubstr("\nGameId:[9]\n")));
}

TEST_F(SupportTest, OpensATicketReadsTheAnswerAndReplies) {
    ASSERT_TRUE(user().click("supportTickets"));
    ASSERT_TRUE(waitFor(PanelType::PanelListTicket));
    ASSERT_TRUE(user().click("newTicket"));
    ASSERT_TRUE(waitFor(PanelType::PanelCreateTicket));
    ASSERT_TRUE(sees("پشتیبانی فنی"));
    user().wait(0.3);
    ASSERT_TRUE(user().click("department"));
    user().wait(0.3);
    user().key(Qt::Key_Escape); // closes the list alone
    user().wait(0.3);
    ASSERT_TRUE(isShown(PanelType::PanelCreateTicket));
    ASSERT_TRUE(user().click("department"));
    ASSERT_TRUE(tap("امور مالی"));
    ASSERT_TRUE(write("subject", "coins"));
    ASSERT_TRUE(write("NewTicket/text", "where are they"));
    shot("50-support-new-ticket");

    // Not created: nothing of it is lost
    server().faults().add({.route = "/api/Ticket/PostMessageTicket", .times = 1, .status = 500});
    ASSERT_TRUE(user().click("sendTicket"));
    EXPECT_TRUE(sees("خطا در ارتباط با سرور"));
    ASSERT_TRUE(isFree());
    EXPECT_EQ(panel<PanelBase>(PanelType::PanelCreateTicket)->property("inputText").toString(),
              "where are they");
    ASSERT_TRUE(user().waitFor([&] { return isWithinReach(user(), "sendTicket"); }));
    ASSERT_TRUE(user().click("sendTicket"));
    ASSERT_TRUE(waitFor(PanelType::PanelListTicket));
    EXPECT_TRUE(sees("امور مالی")) << "the department that was chosen";
    ASSERT_TRUE(isFree());
    user().wait(0.4);
    shot("50-support-tickets");

    ASSERT_TRUE(user().click("ticket0"));
    ASSERT_TRUE(sees("پیامت رسید و ثبت شد. ممنون که نوشتی."));
    EXPECT_TRUE(sees("where are they")) << "a conversation begins with what it is about";
    ASSERT_TRUE(write("messageField", "thanks"));
    ASSERT_TRUE(user().click("sendMessage"));
    ASSERT_TRUE(user().waitFor([&] {
        int replies = 0;
        server().run([&](platform::World& world) { replies = world.tickets.replies(); });
        return replies == 3;
    }));
    user().wait(0.6);
    shot("50-support-ticket");
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(waitFor(PanelType::PanelListTicket));
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));

    // A late failure of the list takes nobody away from where they went meanwhile
    server().faults().add({.route = "/api/Ticket/GetMessagesTicketAdvanced", .delayMs = 700, .status = 500});
    UiManager::Instance()->ShowPanel(PanelType::PanelListTicket);
    user().wait(0.2);
    UiManager::Instance()->ShowPanel(PanelType::Panel_Setting);
    user().wait(1);
    EXPECT_TRUE(isShown(PanelType::Panel_Setting));
    UiManager::Instance()->ShowPanel(PanelType::PanelListTicket);
    EXPECT_TRUE(waitFor(PanelType::PanelCreateTicket));
    user().key(Qt::Key_Escape);
    EXPECT_TRUE(waitFor(PanelType::PanelMainMenu20));
}

TEST_F(SupportTest, ATicketWrittenOnABadLineGoesOutOnceTheLineIsBack) {
    server().faults().add({.route = "/api/Ticket/", .status = 500});
    ASSERT_TRUE(user().click("supportTickets"));
    ASSERT_TRUE(waitFor(PanelType::PanelCreateTicket));
    ASSERT_TRUE(isFree());
    user().wait(0.6);
    ASSERT_TRUE(write("subject", "coins"));
    ASSERT_TRUE(user().click("sendTicket"));
    ASSERT_TRUE(sees("خطا در ارتباط با سرور"));
    server().faults().clear();
    ASSERT_TRUE(user().waitFor([&] { return isWithinReach(user(), "sendTicket"); }));
    ASSERT_TRUE(user().click("sendTicket"));
    ASSERT_TRUE(waitFor(PanelType::PanelListTicket));
    EXPECT_TRUE(sees("پشتیبانی فنی")) << "the department that the form shows first";
}

TEST_F(SupportTest, DoubleTapsDoOneThingAndBackLeavesTheTicketsAtOnce) {
    const auto reaches = [this](const char* control) {
        return user().waitFor([&] { return isWithinReach(user(), control); }) && isFree();
    };
    const auto replies = [this] {
        int count = 0;
        server().run([&](platform::World& world) { count = world.tickets.replies(); });
        return count;
    };
    ASSERT_TRUE(user().click("supportTickets"));
    ASSERT_TRUE(reaches("newTicket"));
    // Once before, since the form's view is slow to be made
    ASSERT_TRUE(user().click("newTicket"));
    ASSERT_TRUE(reaches("sendTicket"));
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(reaches("newTicket"));
    doubleTap(user(), "newTicket", [&] { return user().find("sendTicket") != nullptr; });
    ASSERT_FALSE(waitFor(PanelType::PanelListTicket, 0.7)) << "an empty ticket was filed";
    ASSERT_TRUE(reaches("sendTicket"));
    ASSERT_TRUE(write("subject", "coins"));
    ASSERT_TRUE(user().click("sendTicket"));
    ASSERT_TRUE(reaches("ticket0"));
    EXPECT_FALSE(user().find("ticket1"));
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(reaches("supportTickets"));

    ASSERT_TRUE(user().click("supportTickets"));
    ASSERT_TRUE(reaches("ticket0"));
    ASSERT_TRUE(user().click("ticket0"));
    ASSERT_TRUE(reaches("messageField"));
    const int before = replies();
    ASSERT_TRUE(write("messageField", "thanks"));
    doubleTap(user(), "sendMessage", [&] { return user().find("sendMessage")->isEnabled(); });
    ASSERT_TRUE(user().waitFor([&] { return replies() > before; }));
    user().wait(0.5);
    EXPECT_EQ(replies(), before + 1);
}

TEST_F(SupportTest, ContactLinksAndTheCommentForm) {
    User& me = *root().userData->user;
    me.Username = "a&b#c";
    me.PhoneNumber.clear();
    me.Email = "a@example.com";
    menu->MenuItemContactButtonClick();
    ASSERT_TRUE(waitFor(PanelType::PanelContact22));
    user().wait(0.5);
    shot("50-support-contact");
    ASSERT_TRUE(user().click("channel0"));
    ASSERT_TRUE(sees(
        "این نشانی هنوز راه‌اندازی نشده. در گفتگوی پشتیبانی برایمان بنویس."));
    EXPECT_TRUE(device.links->opened.empty());
    const AddressesOfARelease addresses;
    ASSERT_TRUE(user().click("phone"));
    ASSERT_TRUE(user().click("email"));
    ASSERT_TRUE(user().click("channel0"));
    ASSERT_TRUE(user().click("channel6")); // only sounds
    ASSERT_EQ(device.links->opened.size(), 3u);
    EXPECT_EQ(device.links->opened[0], QUrl("tel:+982100000000"));
    EXPECT_EQ(device.links->opened[1].toEncoded(),
              "mailto:support@velk.example?subject=userid:" + QByteArray::number(me.Id) +
                  "%20username:a%26b%23c%20phone:%20email%7Ca@example.com&body=Hi%20Velk");
    ASSERT_TRUE(user().click("contactSupport"));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    EXPECT_EQ(menu->currentTab(), MainMenuPanel::Support);

    server().faults().add({.route = "/api/v2/bug-reports", .times = 1, .status = 500});
    UiManager::Instance()->ShowPanelOnThisPanel(PanelType::PopupRateUs23);
    panel<RateUsPopup>(PanelType::PopupRateUs23)->AskFeelingNoButtonClick();
    ASSERT_TRUE(user().waitFor("commentForm"));
    user().wait(0.5);
    ASSERT_TRUE(write("reportText", "too loud"));
    shot("comment-form");
    ASSERT_TRUE(user().click("sendReport"));
    ASSERT_TRUE(tap("دوباره"));
    ASSERT_TRUE(sees("ممنون!"));
    user().wait(0.4);
    shot("comment-sent");
    ASSERT_TRUE(tap("باشه"));
    user().wait(0.3);
    EXPECT_EQ(user().find("commentForm"), nullptr);
    ASSERT_EQ(reports().size(), 1);
    EXPECT_EQ(reports().first().IdReportBugCategory, -7);
    EXPECT_EQ(reports().first().Body, "too loud");
}

} // namespace
