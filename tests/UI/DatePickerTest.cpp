#include "Host/WindowFixture.h"

#include "UI/DatePicker/PersianDatePicker.h"
#include "UI/Developer/Widgets/DropdownScroll.h"

namespace {

class DatePickerTest : public WindowTest {
protected:
    DatePickerTest() {
        imports = "import Velk.App\n";
        view = load(R"(DatePicker { x: 40; y: 200; width: 1000 })");
        picker = view->property("picker").value<PersianDatePicker*>();
        QObject::connect(picker, &PersianDatePicker::OnDateChanged, view,
                         [this](int year, int month, int day) { changes << dateText(year, month, day); });
    }
    static QString dateText(int year, int month, int day) {
        return QString("%1/%2/%3").arg(year).arg(month).arg(day);
    }
    QString date() const {
        const auto [year, month, day] = picker->SelectedDate();
        return dateText(year, month, day);
    }
    //! The text as it stands on screen, the topmost one.
    QQuickItem* textItem(const QString& text, QQuickItem* below) const {
        const auto children = below->childItems();
        for (auto child = children.rbegin(); child != children.rend(); ++child) {
            if (!(*child)->isVisible()) continue;
            if (QQuickItem* found = textItem(text, *child)) return found;
        }
        return below->property("text").toString() == text && below->inherits("QQuickText") ? below : nullptr;
    }
    void tap(const QString& text) {
        QQuickItem* item = textItem(text, window.contentItem());
        ASSERT_TRUE(item) << text.toStdString();
        user.click(item);
        loop.stepFor(0.1);
    }

    QQuickItem* view;
    PersianDatePicker* picker;
    QStringList changes;
};

} // namespace

TEST_F(DatePickerTest, PicksABirthdayByTaps) {
    EXPECT_TRUE(changes.isEmpty());         // today, and nobody chose it
    picker->SetDate(DateTime(1997, 3, 19)); // 1375/12/29
    loop.stepFor(0.2);
    EXPECT_EQ(changes, QStringList("1375/12/29"));
    tap("۲۹");
    tap("۳۰"); // a leap year has it
    EXPECT_EQ(changes.last(), "1375/12/30");
    EXPECT_EQ(picker->SelectedDateStringLocalized(), "۱۳۷۵/۱۲/۳۰");
    EXPECT_EQ(picker->ToGregorianDate(), DateTime(1997, 3, 20));
    tap("۱۳۷۵");
    tap("۱۳۷۴"); // this one hasn't
    EXPECT_EQ(changes.last(), "1374/12/29");
    tap("اسفند");
    tap("بهمن");
    EXPECT_EQ(changes.last(), "1374/11/29");
    EXPECT_EQ(changes.size(), 4);
}

TEST_F(DatePickerTest, MonthsLeapYearsAndBounds) {
    for (const int leap : {1370, 1375, 1379, 1383, 1387, 1391, 1395, 1399, 1403, 1408})
        for (int year = leap - 1; year <= leap + 1; ++year) {
            EXPECT_EQ(PersianDatePicker::IsPersianLeapYear(year), year == leap) << year;
            EXPECT_EQ(picker->GetDaysInMonth(year, 12), year == leap ? 30 : 29) << year;
        }
    EXPECT_EQ(picker->GetDaysInMonth(1400, 6), 31);
    EXPECT_EQ(picker->GetDaysInMonth(1400, 7), 30);

    const auto [thisYear, month, day] = picker->SelectedDate();
    EXPECT_EQ(picker->property("years").toStringList().size(), 101);
    EXPECT_EQ(picker->GetAge(), 0);
    picker->SetFromGregorianDate(DateTime(1800, 5, 5));
    EXPECT_EQ(std::get<0>(picker->SelectedDate()), thisYear - 100);
    picker->SetFromGregorianDate(DateTime(2900, 5, 5));
    EXPECT_EQ(std::get<0>(picker->SelectedDate()), thisYear);
    EXPECT_EQ(changes.size(), 2);

    // The day before a birthday one is still a year younger
    const DateTime today = DateTime::now();
    for (const auto& [later, age] : {std::pair(0, 20), {1, 19}}) {
        const auto born = QCalendar(QCalendar::System::Jalali);
        const QDate date = today.date().addDays(later);
        const auto parts = born.partsFromDate(date);
        const QDate birth = born.dateFromParts(parts.year - 20, parts.month, std::min(parts.day, 29));
        if (parts.day > 29) continue; // not every year has that day
        picker->SetFromGregorianDate(DateTime(birth.year(), birth.month(), birth.day()));
        EXPECT_EQ(picker->GetAge(), age);
    }

    picker->setCurrentCalendarType(PersianDatePicker::Gregorian);
    picker->SetFromGregorianDate(DateTime(2024, 2, 29));
    EXPECT_EQ(picker->SelectedDateStringLocalized(), "2024/02/29");
    EXPECT_EQ(picker->GetDaysInMonth(2023, 2), 28);
    picker->setCurrentCalendarType(PersianDatePicker::Hijri);
    picker->SetFromGregorianDate(DateTime(2024, 7, 8)); // 2 Muharram 1446 by the table
    EXPECT_EQ(std::get<0>(picker->SelectedDate()), 1446);
    EXPECT_EQ(picker->ConvertToLocalizedNumbers("12"), "١٢");
}

TEST_F(DatePickerTest, OpenListMovesToTheChosenEntry) {
    const double cases[][5] = {
        // index, entry, content, view, position
        {0, 96, 9600, 640, 1},  {50, 96, 9600, 640, 1 - 4800.0 / 8960},
        {99, 96, 9600, 640, 0}, {3, 96, 500, 640, 1},
        {3, 96, 640, 640, 1},
    };
    for (const auto& [index, entry, content, height, position] : cases)
        EXPECT_NEAR(DropdownScrollToSelected::positionOf(int(index), entry, content, height), position, 1e-9);

    auto* field = load(R"(SceneObject {
        x: 40; y: 500; width: 400; height: 112
        DropDown {
            id: field
            objectName: "field"
            anchors.fill: parent
            options: Array.from({ length: 50 }, (_, i) => "entry " + i)
            currentIndex: 25
            row: Component { Item { property string text; property bool chosen; implicitHeight: 96 } }
        }
        DropdownScrollToSelected2 { dropdown: field }
    })");
    ASSERT_TRUE(field);
    user.click("field");
    loop.stepFor(0.6);
    const auto* list = field->findChild<QQuickItem*>("Dropdown List");
    ASSERT_TRUE(list);
    double top = -1;
    for (QQuickItem* child : list->childItems())
        if (child->inherits("QQuickListView")) top = child->property("contentY").toDouble();
    EXPECT_NEAR(top, 25 * 96, 1);
}
