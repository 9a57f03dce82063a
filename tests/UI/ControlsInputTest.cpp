#include "Host/WindowFixture.h"

#include "Host/Layout/ControlEvents.h"

using namespace host;

//! The app's controls under the rules of input.
TEST_F(WindowTest, ThemedControlsObeyLockAndOrder) {
    imports = "import Velk.App\n";
    auto* page = load(R"(Item {
        anchors.fill: parent
        MouseArea { anchors.fill: parent; onClicked: test.note("below") }
        Column {
            Button { objectName: "button"; text: "شروع"; ControlEvents.onClicked: test.note("button") }
            Switch {
                objectName: "switch"
                ControlEvents.onClicked: test.note("click")
                ControlEvents.onChanged: on => test.note("switch " + on)
            }
            InputField {
                objectName: "field"
                ControlEvents.onChanged: text => test.note(text)
                ControlEvents.onSubmitted: test.note("submitted")
                ControlEvents.onFocusLost: test.note("lost")
            }
        }
    })");
    ASSERT_TRUE(page);
    user.click("button");
    EXPECT_EQ(notes(), QStringList({"button"}));
    {
        const InputLock lock;
        user.click("button");
        EXPECT_EQ(notes(), QStringList());
    }
    user.find("button")->setEnabled(false);
    user.click("button");
    EXPECT_EQ(notes(), QStringList()) << "neither the button nor what lies below it";
    user.click("switch");
    EXPECT_TRUE(notes().contains("switch true"));

    user.click("field");
    user.type("سلام");
    user.key(Qt::Key_Return);
    user.click("switch");
    EXPECT_EQ(notes().mid(0, 3), QStringList({"سلام", "submitted", "lost"}));
}

TEST_F(WindowTest, LineBreaksOfPastedTextStayOffSingleLines) {
    imports = "import Velk.App\n";
    auto* page = load(R"(Item {
        anchors.fill: parent
        property string pasted: "علی\r\nرضا\u2028\nاحمدی"
        Label { objectName: "one"; text: parent.pasted }
        Label { objectName: "many"; text: parent.pasted; wrapMode: Text.Wrap }
        InputField { objectName: "field"; y: 300; text: parent.pasted }
    })");
    ASSERT_TRUE(page);
    user.wait(0.1);
    EXPECT_EQ(user.find("one")->property("lineCount"), 1);
    EXPECT_EQ(user.find("one")->property("shownText").toString(), "علی رضا احمدی");
    EXPECT_GT(user.find("many")->property("lineCount").toInt(), 2);
    EXPECT_FALSE(user.find("field")->property("text").toString().contains('\n'));
    page->setProperty("pasted", "حسن");
    EXPECT_EQ(user.find("field")->property("text").toString(), "حسن") << "it still follows";
}

TEST_F(WindowTest, ATextFieldTakesNoMoreThanItsLength) {
    imports = "import Velk.App\n";
    auto* field = load(R"(TextField { objectName: "field"; width: 500; maximumLength: 6 })");
    ASSERT_TRUE(field);
    const auto text = [&] { return field->property("text").toString(); };
    user.click("field");
    user.type("سلام علیکم");
    EXPECT_EQ(text(), "سلام ع");
    user.key(Qt::Key_Home);
    user.type("x");
    EXPECT_EQ(text(), "سلام ع") << "what stood there before stays";
    field->setProperty("text", "12345😀");
    EXPECT_EQ(text(), "12345") << "no half character";
}

TEST_F(WindowTest, ACodeIsFoundInWhatStandsAroundIt) {
    imports = "import Velk.App\n";
    auto* field = load(R"(CodeField { property string code; onEdited: text => code = text })");
    ASSERT_TRUE(field);
    const struct {
        QString typed, code;
    } cases[] = {
        {"1234", "1234"},
        {"5", "1234"}, // one too many
        {"One-time code for 09121234567: 5678\n", "5678"},
        {"کد ورود: ۹۰۱۲", "۹۰۱۲"},
        {"34 56", "3456"},
        {"7x", "7"},
    };
    for (const auto& [typed, code] : cases) {
        if (typed != "5") QMetaObject::invokeMethod(field, "write"); // a full code anew
        user.type(typed);
        EXPECT_EQ(field->property("text").toString(), code);
        EXPECT_EQ(field->property("code").toString(), code);
    }
}

TEST_F(WindowTest, TheWheelStaysOnWhatHasOpened) {
    imports = "import Velk.App\n";
    ASSERT_TRUE(load(R"(Item {
        anchors.fill: parent
        Flickable { objectName: "page"; anchors.fill: parent; contentHeight: 9000 }
        Sheet { objectName: "sheet"; open: false }
    })"));
    const auto scrolls = [&] {
        const QVariant before = user.find("page")->property("contentY");
        user.turnWheel({50, 50});
        return user.find("page")->property("contentY") != before;
    };
    EXPECT_TRUE(scrolls());
    user.wait(1);
    user.find("sheet")->setProperty("open", true);
    EXPECT_FALSE(scrolls());
}
