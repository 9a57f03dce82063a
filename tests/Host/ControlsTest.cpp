#include "Host/WindowFixture.h"

#include "Host/Layout/ControlEvents.h"
#include "Host/Layout/Pictures.h"
#include "Host/Layout/ScrollPosition.h"
#include "Host/Layout/TextTools.h"

using namespace host;

TEST_F(WindowTest, ControlsTellOfRealChangesOnly) {
    auto* page = load(R"(Column {
        T.Slider {
            objectName: "slider"
            from: 0; to: 40; value: 2
            width: 400; height: 60
            ControlEvents.onChanged: value => test.note("slider " + value)
        }
        T.Switch {
            objectName: "switch"
            width: 100; height: 60
            ControlEvents.onChanged: value => test.note("switch " + value)
            ControlEvents.onClicked: test.note("clicked")
        }
    })");
    ASSERT_TRUE(page);
    EXPECT_EQ(notes(), QStringList()) << "what it starts with is no change";
    auto* slider = ControlEvents::of(user.find("slider"));
    slider->setValue(2);
    slider->setValue(50);
    slider->setValue(60);
    EXPECT_EQ(notes(), QStringList({"slider 40"}));
    slider->setSilently(10);
    EXPECT_EQ(slider->value(), 10);
    slider->setValue(10);
    EXPECT_EQ(notes(), QStringList());
    user.find("slider")->setProperty("value", 11);
    EXPECT_EQ(notes(), QStringList({"slider 11"}));

    user.click("switch");
    EXPECT_EQ(notes(), QStringList({"switch true", "clicked"}));
    ControlEvents::of(user.find("switch"))->setValue(false);
    EXPECT_EQ(notes(), QStringList({"switch false"}));
}

TEST_F(WindowTest, FieldsTellChangeSubmitAndEndOfEdit) {
    auto* page = load(R"(Column {
        Item { // a field with its frame
            objectName: "field"
            width: 400; height: 100
            TextInput { anchors.fill: parent }
            ControlEvents.onSubmitted: test.note("submitted")
            ControlEvents.onEditEnded: test.note("ended")
            ControlEvents.onFocusLost: test.note("lost")
        }
        MouseArea { objectName: "elsewhere"; width: 400; height: 100; onClicked: test.note("clicked") }
    })");
    ASSERT_TRUE(page);
    auto* field = ControlEvents::of(user.find("field"));
    ASSERT_TRUE(field->textInput());
    QObject::connect(field, &ControlEvents::changed, [&](const QVariant& value) {
        note(value.toString());
        field->setValue(value.toString().remove(' ').toUpper());
    });
    user.click("field");
    user.type("a b");
    EXPECT_EQ(notes(), QStringList({"a b", "AB"}));
    field->textInput()->setProperty("cursorPosition", 1);
    user.type("c");
    EXPECT_EQ(field->value(), "ACB");
    EXPECT_EQ(field->textInput()->property("cursorPosition"), 2) << "typing goes on where it was";
    notes();
    user.key(Qt::Key_Return);
    EXPECT_EQ(notes(), QStringList({"ended", "submitted"}));
    user.click("elsewhere");
    EXPECT_EQ(notes(), QStringList({"ended", "lost", "clicked"}));
}

TEST_F(WindowTest, ScrollPositionRunsFromTopToBottom) {
    auto* list = load(R"(ListView {
        width: 400; height: 500; topMargin: 30
        model: 20
        delegate: Item { width: 400; height: 100 }
        ScrollPosition.onDragBegan: test.note("drag")
        ScrollPosition.onDragEnded: test.note("dragged")
    })");
    ASSERT_TRUE(list);
    auto* scroll = ScrollPosition::of(list);
    EXPECT_DOUBLE_EQ(scroll->value(), 1);
    scroll->setValue(0);
    EXPECT_TRUE(list->property("atYEnd").toBool());
    scroll->setValue(1);
    EXPECT_TRUE(list->property("atYBeginning").toBool());

    user.drag({100, 200}, {100, 60});
    EXPECT_EQ(notes(), QStringList({"drag", "dragged"}));
    EXPECT_GT(scroll->velocity(), 0);
    const qreal moving = scroll->value();
    loop.step(0.05);
    EXPECT_LT(scroll->value(), moving);
    scroll->stop();
    const qreal stopped = scroll->value();
    loop.stepFor(0.5);
    EXPECT_DOUBLE_EQ(scroll->value(), stopped);

    list->setProperty("model", 2);
    loop.step(0.02);
    EXPECT_DOUBLE_EQ(scroll->value(), 1) << "nothing to scroll";
}

TEST_F(WindowTest, DropDownChoosesAndCloses) {
    auto* drop = load(R"(DropDown {
        y: 1800; width: 300; height: 80
        options: ["one", "two", "three"]
        row: Text { property bool chosen; height: 90 }
        ControlEvents.onChanged: index => test.note("chose " + index)
    })");
    ASSERT_TRUE(drop);
    const auto isOpen = [&] { return drop->findChild<QQuickItem*>("Dropdown List") != nullptr; };
    const QPointF middle = drop->mapToScene({150, 40});
    user.click(middle);
    ASSERT_TRUE(isOpen());
    user.click(drop->mapToScene({150, -45})); // the last row: the list opens upwards here
    EXPECT_EQ(notes(), QStringList({"chose 2"}));
    EXPECT_EQ(drop->property("currentText"), "three");
    EXPECT_FALSE(isOpen());

    user.click(middle);
    user.click(QPointF(500, 20));
    EXPECT_FALSE(isOpen()) << "an outside press closes it";
    user.click(middle);
    user.key(Qt::Key_Back);
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(notes(), QStringList());
}

TEST(TextTools, CutsBetweenCharacters) {
    const QString text = QString::fromUtf8("ab😀c");
    ASSERT_EQ(text.size(), 5);
    const char* const cuts[] = {"", "a", "ab", "ab", "ab😀", "ab😀c", "ab😀c"};
    for (int length = 0; length < 7; ++length)
        EXPECT_EQ(cutText(text, length), QString::fromUtf8(cuts[length]));

    const QString marked =
        QString::fromUtf8("سَلام 👩‍👧"); // a letter with its mark, a joined emoji
    EXPECT_EQ(characterCount(marked), 6);
    EXPECT_EQ(characterEnd(marked, 1), 2);
    EXPECT_EQ(characterEnd(marked, 6), marked.size());
    EXPECT_EQ(characterEnd(marked, 99), marked.size());
    EXPECT_EQ(characterCount({}), 0);

    const QStringList paragraphs = rightToLeft(QString::fromUtf8("Ali سلام\n12")).split(u'\n');
    ASSERT_EQ(paragraphs.size(), 2);
    for (const QString& paragraph : paragraphs)
        EXPECT_TRUE(paragraph.isRightToLeft());
    EXPECT_EQ(rightToLeft("Ali, 12"), "Ali, 12");
}

TEST_F(WindowTest, MeasuresAsTextIsShown) {
    auto* text = load("Text { width: 200; wrapMode: Text.Wrap; textFormat: Text.PlainText; "
                      "text: 'some words that need\\nmore than one line of this width' }");
    ASSERT_TRUE(text);
    const QSizeF size =
        measureText(text->property("text").toString(), text->property("font").value<QFont>(), 200);
    EXPECT_NEAR(size.height(), text->implicitHeight(), 1);
    EXPECT_NEAR(size.width(), text->property("contentWidth").toReal(), 1);
}

TEST_F(WindowTest, RevealsTextWithoutMovingIt) {
    auto* text = load(R"(RevealText {
        width: 900; font.pixelSize: 90
        text: "سلام به همه دوستان خوب من در این بازی"
    })");
    ASSERT_TRUE(text);
    const auto shot = [&] {
        loop.step(0.02);
        return captureScreen(window).convertToFormat(QImage::Format_Grayscale8);
    };
    const auto ink = [](const QImage& picture) {
        int dark = 0;
        for (int y = 0; y < picture.height(); ++y)
            for (int x = 0; x < picture.width(); ++x)
                dark += picture.pixelColor(x, y).lightness() < 128;
        return dark;
    };
    const QImage whole = shot();
    text->setProperty("revealed", 0);
    EXPECT_EQ(ink(shot()), 0);
    text->setProperty("revealed", 15);
    const QImage part = shot();
    EXPECT_GT(ink(part), 0);
    EXPECT_LT(ink(part), ink(whole));
    int strange = 0; // whatever is drawn is drawn where the whole text has it
    for (int y = 0; y < part.height(); ++y)
        for (int x = 0; x < part.width(); ++x)
            strange += part.pixelColor(x, y).lightness() < 100 && whole.pixelColor(x, y).lightness() > 200;
    EXPECT_EQ(strange, 0);
    text->setProperty("revealed", -1);
    EXPECT_EQ(shot(), whole);
}

TEST_F(WindowTest, ATextThatIsRevealedKeepsNoTouchFromWhatLiesBelow) {
    ASSERT_TRUE(load(R"(Item {
        width: 400; height: 200
        MouseArea { anchors.fill: parent; onClicked: test.note("below") }
        RevealText { objectName: "words"; width: 400; text: "سلام" }
    })"));
    user.click("words");
    EXPECT_EQ(notes(), QStringList("below"));
}

TEST_F(WindowTest, PicturesAsDataAndOnScreen) {
    auto* bar = load(R"(PartialFill {
        from: Qt.RightEdge; amount: 0.25
        Rectangle { width: 400; height: 100; color: "black" }
    })");
    ASSERT_TRUE(bar);
    const QImage shown = captureScreen(window);
    EXPECT_EQ(shown.pixelColor(140, 20), QColor(Qt::white));
    EXPECT_EQ(shown.pixelColor(160, 20), QColor(Qt::black));

    const QByteArray png = encodePng(shown.copy(0, 0, 200, 50));
    EXPECT_EQ(decodePicture(png).size(), QSize(200, 50));
    EXPECT_EQ(decodePicture(png).pixelColor(160, 20), QColor(Qt::black));
    EXPECT_EQ(decodePicture(png, {20, 20}).size(), QSize(20, 20));
    EXPECT_TRUE(decodePicture(png.left(png.size() / 2)).isNull());
    EXPECT_TRUE(decodePicture("<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/>").isNull());
    EXPECT_TRUE(encodePng({}).isEmpty());
}
