/*
 * Writes one small image to memory in several formats and checks that the bytes decode to a
 * texture of the same size for PNG and JPEG, but not for BMP.
 */
#include "Core/Pictures.h"

#include <QBuffer>
#include <gtest/gtest.h>

TEST(Pictures, DecodesPngAndJpegAndNothingElse) {
    QImage image(3, 2, QImage::Format_RGB32);
    image.fill(Qt::red);
    for (const auto& [format, isAccepted] : {std::pair{"png", true}, {"jpg", true}, {"bmp", false}}) {
        QBuffer buffer;
        buffer.open(QIODevice::WriteOnly);
        ASSERT_TRUE(image.save(&buffer, format));
        EXPECT_EQ(Utility::ByteToTexture(buffer.data()).size(), isAccepted ? image.size() : QSize(0, 0))
            << format;
        // Twenty bytes keep a valid PNG signature but no pixels, so a recognised start alone must
        // not yield a picture.
        EXPECT_TRUE(Utility::ByteToTexture(buffer.data().left(20)).isNull()) << format;
    }
    EXPECT_TRUE(Utility::ByteToTexture("<html>").isNull());
}
