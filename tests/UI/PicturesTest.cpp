#include "UI/Theme/Artwork.h"

#include <gtest/gtest.h>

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
