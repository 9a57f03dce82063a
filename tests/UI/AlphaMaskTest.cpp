#include "Host/WindowFixture.h"

#include "UI/Developer/AlphaMask/AlphaMask.h"
#include "UI/Theme/Surface.h"

#include <QTest>

#include <cmath>

using host::SceneObject;
using Velk::UI::AlphaMask;

namespace {

//! Red everywhere, or white that grows from clear at the left to full at the right.
class Paint : public PictureItem {
public:
    Paint(QQuickItem* parent, bool isRamp, QRectF place) : PictureItem(parent), isRamp(isRamp) {
        setPosition(place.topLeft());
        setSize(place.size());
    }

protected:
    QByteArray pictureKey() const override { return isRamp ? "test ramp" : "test red"; }
    Painting painting() const override {
        return [ramp = isRamp](const Format& format) {
            QImage image(format.pixels, QImage::Format_ARGB32_Premultiplied);
            for (int y = 0; y < image.height(); ++y)
                for (int x = 0; x < image.width(); ++x)
                    image.setPixel(x, y, ramp ? qPremultiply(qRgba(255, 255, 255, x)) : qRgb(255, 0, 0));
            return image;
        };
    }
    bool isRamp;
};

class AlphaMaskTest : public WindowTest {
protected:
    AlphaMaskTest() {
        window.resize(1080, 1920); // one pixel a unit
        QCoreApplication::processEvents();
        loop.step(0.02);
    }
    AlphaMask* mask(SceneObject* object, QRectF place = {0, 0, 256, 40}) {
        auto* added = object->add<AlphaMask>();
        added->setGraphic(new Paint(object, true, place));
        added->SetShowMaskGraphic(false);
        return added;
    }
    QImage picture() {
        // What is new is drawn first, then cut, then shown
        window.grabWindow();
        loop.step(0.02);
        return window.grabWindow();
    }
    //! How much red each pixel of a row has on the white ground, from 0 to 1.
    static float red(const QImage& picture, int x, int y = 20) {
        return 1 - float(qGreen(picture.pixel(x, y))) / 255;
    }

    static float hard(float alpha, float threshold) { return alpha >= threshold ? 1 : 0; }
    static float soft(float alpha, float threshold, float softness) {
        return std::clamp((alpha - threshold) / softness + 0.5f, 0.f, 1.f);
    }
};

} // namespace

TEST_F(AlphaMaskTest, EachPixelFollowsTheFormula) {
    SceneObject* object = make(root);
    auto* cut = mask(object);
    new Paint(object, false, {0, 0, 400, 40});
    const struct {
        const char* name;
        AlphaMask::MaskMode mode;
        float threshold, softness;
        bool reverse;
        std::function<float(float)> formula;
    } cases[] = {
        {"hard", AlphaMask::Hard, 0.5, 0, false, [](float a) { return hard(a, 0.5f); }},
        {"hard, low; softness plays no part", AlphaMask::Hard, 0.2f, 1, false,
         [](float a) { return hard(a, 0.2f); }},
        {"soft is the alpha itself", AlphaMask::Soft, 0.5, 1, false, [](float a) { return a; }},
        {"soft, narrow", AlphaMask::Soft, 0.7f, 0.2f, false, [](float a) { return soft(a, 0.7f, 0.2f); }},
        {"soft without softness", AlphaMask::Soft, 0.5, 0, false, [](float a) { return hard(a, 0.5f); }},
        {"reversed", AlphaMask::Soft, 0.5, 1, true, [](float a) { return 1 - a; }},
        {"hard and reversed", AlphaMask::Hard, 0.5, 0, true, [](float a) { return 1 - hard(a, 0.5f); }},
    };
    for (const auto& [name, mode, threshold, softness, reverse, formula] : cases) {
        SCOPED_TRACE(name);
        cut->Configure(mode, threshold, softness, reverse, false);
        const QImage shown = picture();
        for (int x = 0; x < 400; ++x)
            ASSERT_NEAR(red(shown, x), formula(x < 256 ? float(x) / 255 : 0), 2.0 / 255) << x;
    }
    cut->SetThreshold(1.5);
    EXPECT_EQ(cut->AlphaThreshold(), 1);

    // Without a mask all is there again
    cut->setEnabled(false);
    EXPECT_EQ(red(picture(), 0), 1);
}

TEST_F(AlphaMaskTest, NestedMasks) {
    SceneObject* outer = make(root);
    SceneObject* inner = make(outer);
    auto* outerCut = mask(outer);
    auto* innerCut = mask(inner, {0, 0, 256, 40});
    new Paint(inner, false, {0, 0, 256, 40});
    innerCut->Graphic()->setRotation(180); // its alpha grows to the left
    using Mode = AlphaMask::MaskMode;
    const struct {
        const char* name;
        Mode outer, inner;
        std::function<float(float)> formula;
    } cases[] = {
        {"hard masks add up", Mode::Hard, Mode::Hard,
         [](float a) { return hard(a, 0.2f) * hard(1 - a, 0.3f); }},
        {"a soft one inside a hard one", Mode::Hard, Mode::Soft,
         [](float a) { return hard(a, 0.2f) * soft(1 - a, 0.3f, 1); }},
        {"only the inner soft one", Mode::Soft, Mode::Soft, [](float a) { return soft(1 - a, 0.3f, 1); }},
        {"a hard one keeps the outer soft one off", Mode::Soft, Mode::Hard,
         [](float a) { return hard(1 - a, 0.3f); }},
    };
    for (const auto& [name, outerMode, innerMode, formula] : cases) {
        SCOPED_TRACE(name);
        outerCut->Configure(outerMode, 0.2f, 1, false, false);
        innerCut->Configure(innerMode, 0.3f, 1, false, false);
        const QImage shown = picture();
        for (int x = 0; x < 256; ++x)
            ASSERT_NEAR(red(shown, x), formula(float(x) / 255), 2.0 / 255) << x;
    }
}

TEST_F(AlphaMaskTest, FollowsWhatMovesAndComes) {
    SceneObject* object = make(root);
    auto* cut = mask(object, {100, 0, 256, 40});
    auto* red1 = new Paint(object, false, {0, 0, 400, 40});
    cut->Configure(AlphaMask::Soft, 0.5, 1, false, false);
    EXPECT_NEAR(red(picture(), 200), 100.0 / 255, 0.01);
    cut->Graphic()->setX(0);
    EXPECT_NEAR(red(picture(), 200), 200.0 / 255, 0.01);
    object->setX(50);
    EXPECT_NEAR(red(picture(), 200), 150.0 / 255, 0.01);
    object->setX(0);

    // A soft mask takes in what is new when it is refreshed, a hard one at once
    new Paint(object, false, {0, 60, 400, 40});
    cut->SetThreshold(0.4f);
    EXPECT_EQ(red(picture(), 10, 80), 1);
    cut->Refresh();
    EXPECT_LT(red(picture(), 10, 80), 0.1);
    cut->SetMode(AlphaMask::Hard);
    new Paint(object, false, {0, 120, 400, 40});
    EXPECT_EQ(red(picture(), 10, 140), 0);

    // Taken elsewhere, a picture is whole again
    red1->setParentItem(root);
    EXPECT_EQ(red(picture(), 10), 1);

    // Hidden, the shape's own picture comes back as it was
    cut->Graphic()->setOpacity(0.5);
    for (const auto mode : {AlphaMask::Soft, AlphaMask::Hard}) {
        cut->SetMode(mode);
        cut->SetShowMaskGraphic(true);
        EXPECT_EQ(cut->Graphic()->opacity(), 0.5);
        cut->SetShowMaskGraphic(false);
        EXPECT_EQ(cut->Graphic()->opacity(), 0);
    }
}

TEST_F(AlphaMaskTest, TextsAndPlainItemsAreCutToo) {
    auto* object = load<SceneObject>(R"(
        SceneObject {
            property alias text: words.text
            property alias place: words.x
            Text { id: words; text: "MMMMMMMM\nHello"; color: "red"; font.pixelSize: 50 }
            Column {
                y: 150
                Rectangle {
                    width: 100; height: 20; color: "red"
                    Rectangle { x: 100; width: 300; height: 20; color: "red" }
                }
                Rectangle { width: 400; height: 20; color: "red" }
            }
        })");
    ASSERT_TRUE(object);
    auto* cut = mask(object, {0, 0, 256, 200});
    // What is seen without the mask, times what that lets through
    const auto wholePicture = [&] {
        cut->setEnabled(false);
        const QImage whole = picture();
        cut->setEnabled(true);
        return whole;
    };
    const auto isCut = [&](const QImage& whole, const std::function<float(float)>& formula) {
        const QImage shown = picture();
        for (int y = 1; y < 200; ++y)
            for (int x = 1; x < 400; ++x) {
                // In a layer, letters aren't fitted to the pixels
                bool isEdge = false;
                for (int around = 0; around < 9; ++around)
                    isEdge |= whole.pixel(x - 1 + around % 3, y - 1 + around / 3) != whole.pixel(x, y);
                const float wanted = red(whole, x, y) * formula(x < 256 ? float(x) / 255 : 0);
                if (!isEdge && std::abs(red(shown, x, y) - wanted) > 0.1f) return false;
            }
        return true;
    };
    const auto becomes = [&](const QImage& whole, const std::function<float(float)>& formula) {
        for (int frames = 0; frames < 20; ++frames) {
            QCoreApplication::processEvents();
            if (isCut(whole, formula)) return true;
        }
        return false;
    };
    const auto itself = [](float a) { return a; };
    object->setProperty("text", "WWWWWWWWWW");
    object->setProperty("place", 30);
    const QImage other = wholePicture();
    object->setProperty("text", "MMMMMMMM\nHello");
    object->setProperty("place", 0);
    const QImage whole = wholePicture();
    ASSERT_NE(whole.copy(0, 0, 400, 150), other.copy(0, 0, 400, 150));

    cut->Configure(AlphaMask::Hard, 0.5, 0, false, false);
    EXPECT_TRUE(becomes(whole, [](float a) { return hard(a, 0.5f); }));
    cut->Configure(AlphaMask::Soft, 0.5, 1, true, false);
    EXPECT_TRUE(becomes(whole, [](float a) { return 1 - a; }));
    cut->Configure(AlphaMask::Soft, 0.5, 1, false, false);
    EXPECT_TRUE(becomes(whole, itself));
    object->setProperty("text", "WWWWWWWWWW");
    object->setProperty("place", 30);
    EXPECT_TRUE(becomes(other, itself)) << "it follows what changes";

    // The copies keep no window busy
    int frames = 0;
    const QObject watch;
    QObject::connect(&window, &QQuickWindow::afterAnimating, &watch, [&frames] { ++frames; });
    bool rests = false;
    for (int tries = 0; tries < 20 && !rests; ++tries) {
        frames = 0;
        QTest::qWait(100);
        rests = frames == 0;
    }
    EXPECT_TRUE(rests);

    cut->setEnabled(false);
    EXPECT_EQ(picture(), other);
}

TEST_F(AlphaMaskTest, TellsOfItsPicture) {
    SceneObject* object = make(root);
    auto* cut = object->add<AlphaMask>();
    EXPECT_FALSE(cut->HasSprite());
    EXPECT_EQ(cut->GetMaskUvRect(), QRectF(0, 0, 1, 1));
    EXPECT_EQ(cut->GetMaskImageInfo(), QVector4D());

    auto* plate = new Surface(object);
    plate->setSize({200, 100});
    plate->setRadius(30);
    plate->setElevation(2); // its shadow is no part of the sprite
    cut->setGraphic(plate);
    picture();
    const QRectF sprite = cut->GetSpriteTextureRect();
    EXPECT_EQ(sprite.size(), QSizeF(200, 100));
    EXPECT_GT(sprite.x(), 0);
    EXPECT_DOUBLE_EQ(cut->GetMaskUvRect().width(), 200 / (200 + 2 * sprite.x()));
    EXPECT_EQ(cut->GetMaskImageInfo(), QVector4D(float(AlphaMask::ImageType::Sliced), 1, 30, 30));
}
