#include "Host/WindowFixture.h"

#include "Host/Layout/Pictures.h"
#include "UI/Theme/Artwork.h"
#include "UI/Theme/PictureItem.h"

#include <QFontDatabase>
#include <QThread>

// Enlarged as a whole, the strips would need more memory than there is
TEST(Pictures, OneThatCoversIsCutToItsMiddleBeforeItGrows) {
    const QSize pixels(600, 400);
    for (const QSize size : {QSize(1, 60'000), QSize(60'000, 1), QSize(90, 20), QSize(30, 90)}) {
        QImage picture(size, QImage::Format_RGB32);
        for (int y = 0; y < size.height(); ++y)
            for (int x = 0; x < size.width(); ++x) {
                const bool isMiddle =
                    std::abs(x - size.width() / 2) <= 16 && std::abs(y - size.height() / 2) <= 16;
                picture.setPixelColor(x, y, isMiddle ? Qt::green : Qt::red);
            }
        for (const QImage& drawn :
             {Artwork::covering(picture, pixels),
              Artwork::draw(Artwork::held(picture), pixels, Qt::KeepAspectRatioByExpanding)}) {
            ASSERT_EQ(drawn.size(), pixels);
            EXPECT_EQ(drawn.pixelColor(0, 0), QColor(Qt::green)) << size.width();
            EXPECT_EQ(drawn.pixelColor(599, 399), QColor(Qt::green)) << size.width();
        }
    }
}

class PicturesTest : public WindowTest {
protected:
    PicturesTest() { imports = "import Velk.App\n"; }
};

// Where a straight edge runs across the pixels, it covers parts of them
TEST_F(PicturesTest, ATurnedOneHasSoftEdges) {
    load(R"(Rectangle { width: 400; height: 400; color: "black"
                Picture {
                    x: 100; y: 60; width: 200; height: 280
                    rotation: 12; antialiasing: true; source: "cards/hearts-A"
                }
            })");
    user.wait(0.2);
    const QImage shown = host::captureScreen(window);
    int soft = 0;
    for (int y = 70; y < 130; ++y) { // along the left side
        int x = 0;
        while (x < 100 && shown.pixelColor(x, y).lightness() < 20)
            ++x;
        ASSERT_LT(x, 100);
        soft += shown.pixelColor(x, y).lightness() < 150;
    }
    EXPECT_GT(soft, 30);
}

//! Takes its time, and needs a font of the app's.
class SlowPicture : public PictureItem {
    QByteArray pictureKey() const override { return "slow"; }
    bool drawsInBackground() const override { return true; }
    Painting painting() const override {
        const int font = QFontDatabase::addApplicationFont(":/fonts/NotoSans-Regular.ttf");
        return [font](const Format&) {
            QThread::msleep(200);
            std::fputs(QFontDatabase::applicationFontFamilies(font).isEmpty() ? "too late" : "painted",
                       stderr);
            return QImage();
        };
    }
};

TEST(Pictures, TheLastIsPaintedBeforeTheAppsFontsGo) {
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // in a program of its own
    EXPECT_EXIT(
        {
            {
                QQuickWindow window;
                SlowPicture picture;
                picture.setParentItem(window.contentItem());
                picture.setSize({10, 10});
                picture.ensurePolished();
            }
            qApp->~QCoreApplication(); // as at the end of main()
            std::_Exit(0);
        },
        testing::ExitedWithCode(0), "painted");
}
