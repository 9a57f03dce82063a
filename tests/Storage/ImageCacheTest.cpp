#include "PictureFiles.h"
#include "StorageFixture.h"

using testing::IsEmpty;

namespace {

QByteArray pictureIn(const char* format, QSize size = {512, 256}) {
    QImage image(size, QImage::Format_RGB32);
    for (int y = 0; y < size.height(); ++y)
        for (int x = 0; x < size.width(); ++x)
            image.setPixel(x, y, qRgb(x * y, x ^ y, x + y));
    QByteArray data;
    QBuffer buffer(&data);
    buffer.open(QIODevice::WriteOnly);
    EXPECT_TRUE(image.save(&buffer, format));
    return data;
}

class Pictures : public StorageTest {
protected:
    Pictures() {
        files.images.setDownload([this](QString path) -> QCoro::Task<QByteArray> {
            asked.append(path);
            co_return QByteArray(served); // gcc 12 would move the member itself out
        });
    }
    QSize show(const QString& path) { return QCoro::waitFor(files.images.Load(path)).size(); }

    QByteArray served;
    QStringList asked;
};

TEST_F(Pictures, LieUnderTheirServerPathAndNeverOutsideOrOnOtherFiles) {
    const struct {
        const char* path;
        const char* place; //!< null: refused
    } cases[] = {
        {"avatars/12.png", "avatars/12.png"},
        {"/avatars//12.JPG", "avatars/12.JPG"},
        {"\\\\avatars\\12.png", "avatars/12.png"},
        {"staticimage/v1.2/icon.png?v=3", "staticimage/v1.2/icon.png?v=3"},
        {"نمایه/۱.webp", "نمایه/۱.webp"},
        {"icon.png", "icon.png"},
        {"", nullptr},
        {"/", nullptr},
        {"../x.png", nullptr},
        {"avatars/../../x.png", nullptr},
        {"avatars\\..\\..\\x.png", nullptr},
        {"avatars/..", nullptr},
        {"./x.png", nullptr},
        {"C:/x.png", nullptr},
        {"avatars/x\n.png", nullptr},
        {"Token.velk", nullptr},
        {"/token.VELK", nullptr},
        {"\\Token.velk", nullptr},
        {"Token.velk/x.png", nullptr},
        {"Token.velk?x.png", nullptr},
        {"UserData.velk.0123456789abcdef0123456789abcdef.tmp", nullptr},
        {"analytics_events.json", nullptr},
        {"velk-attribution-outbox.json", nullptr},
        {"chat.db", nullptr},
        {"VelkLogs", nullptr},
        {"velklogs/x.png", nullptr},
        {"VelkLogs/VelkLog_2024-01-01.txt", nullptr},
        {"file:///etc/x.png", nullptr},
    };
    for (const auto& one : cases) {
        const auto place = files.images.PathFor(one.path);
        EXPECT_EQ(place.value_or(QString()), one.place ? folder.filePath(one.place) : QString()) << one.path;
        EXPECT_EQ(files.images.SaveByte(one.path, "any bytes"), one.place != nullptr) << one.path;
    }
    EXPECT_FALSE(files.images.PathFor(QString(300, u'x') + ".png"));

    // Full addresses get a name of their own, whatever they hold
    QStringList places;
    for (const char* address : {"https://a.example/p/face.png?size=1", "https://a.example/p/face.png?size=2",
                                "HTTP://a.example/../..", "https://a.example/%2e%2e%2fToken.velk",
                                "http://a.example/x.png/../../../Token.velk", "https://"}) {
        places.append(files.images.PathFor(address).value());
        EXPECT_EQ(QFileInfo(places.last()).path(), folder.filePath("InboxImages")) << address;
        EXPECT_TRUE(files.images.SaveByte(address, "any bytes")) << address;
    }
    EXPECT_TRUE(places[0].contains("/face_") && places[0].endsWith(".png"));
    EXPECT_EQ(places.removeDuplicates(), 0);
}

TEST_F(Pictures, AreDownloadedOnceAndShownInTheirOwnSize) {
    served = pictureIn("png");
    EXPECT_EQ(show("avatars/12.png"), QSize(512, 256));
    EXPECT_EQ(contentOf(folder.filePath("avatars/12.png")), served);
    EXPECT_TRUE(files.images.CheckForExistFile("/avatars/12.png"));
    EXPECT_EQ(show("/avatars/12.png"), QSize(512, 256));
    EXPECT_EQ(asked, QStringList("avatars/12.png"));
    EXPECT_THAT(filesThere(), IsEmpty());

    // A refused path is shown too, but the disk is left alone
    ASSERT_TRUE(files.SaveUserOnFile(userNamed("someone")));
    EXPECT_EQ(show("UserData.velk"), QSize(512, 256));
    EXPECT_TRUE(files.LoadUserFromFile());
}

TEST_F(Pictures, ThatDoNotDecodeAreNeitherKeptNorShownAgain) {
    const QByteArray png = pictureIn("png");
    const QByteArray jpeg = pictureIn("jpeg");
    const QByteArray svg = "<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/>";
    for (const QByteArray& bad : {png.left(png.size() / 2), jpeg.left(jpeg.size() / 2), svg,
                                  QByteArray("<html>"), QByteArray(), pictureIn("png", {20'000, 1'000})}) {
        served = bad;
        EXPECT_TRUE(show("x.jpg").isEmpty());
        EXPECT_FALSE(files.images.CheckForExistFile("x.jpg"));
    }
    // One that is there already makes way for the server's
    write(folder.filePath("x.jpg"), jpeg.left(jpeg.size() / 2));
    served = {};
    EXPECT_TRUE(show("x.jpg").isEmpty());
    EXPECT_FALSE(files.images.CheckForExistFile("x.jpg"));
    served = jpeg;
    EXPECT_EQ(show("x.jpg"), QSize(512, 256));
    EXPECT_TRUE(files.images.CheckForExistFile("x.jpg"));
}

TEST_F(Pictures, MadeToHoldTheAppUpAreNotDecodedButUnusualOnesAre) {
    for (const auto& [name, file] : picturefiles::traps())
        EXPECT_TRUE(ImageCache::Decode(file).isNull()) << name;
    const QImage described = ImageCache::Decode(picturefiles::pngWithTexts(1));
    EXPECT_EQ(described.size(), QSize(8, 8));
    EXPECT_EQ(described.textKeys(), QStringList());

    const struct {
        const char* name;
        QByteArray file;
        QSize size;
    } cases[] = {
        {"of several scans, with a small picture that has its own",
         picturefiles::jpeg("\xff\xe1" + QByteArray("\0\x52", 2) + QByteArray("\xff\xda").repeated(40)),
         {1024, 1024}},
        {"interlaced, with more rows than it is high",
         picturefiles::png(5, 800, 5 * 800 * 8 + 1500, true),
         {5, 800}},
        {"wide", picturefiles::png(9000, 100, 9000 * 100 * 8 + 100), {9000, 100}},
        {"without its last checksum", picturefiles::png(8, 8, 8 * 8 * 8 + 8).chopped(4), {8, 8}},
    };
    for (const auto& good : cases)
        EXPECT_EQ(ImageCache::Decode(good.file).size(), good.size) << good.name;
}

} // namespace
