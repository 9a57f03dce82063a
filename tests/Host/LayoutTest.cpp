#include "Host/WindowFixture.h"

#include "Host/Layout/CellGrid.h"
#include "Host/Layout/Lifted.h"
#include "Host/Layout/Placement.h"

using namespace host;

TEST_F(WindowTest, CanvasFollowsTheWindow) {
    EXPECT_DOUBLE_EQ(canvas->scale(), 0.5);
    EXPECT_EQ(canvas->size(), QSizeF(1080, 1920));
    EXPECT_EQ(canvas->mapToScene({1080, 1920}), QPointF(540, 960));

    int reports = 0;
    QObject::connect(canvas, &ScreenCanvas::safeAreaChanged, [&] { ++reports; });
    ScreenCanvas::setDeviceInsets({0, 40, 0, 10});
    EXPECT_EQ(canvas->safeArea(), QRectF(0, 80, 1080, 1820));
    ScreenCanvas::setDeviceInsets({});
    EXPECT_EQ(reports, 2);

    window.contentItem()->setSize({1080, 1080}); // a wide window: the same area in units
    EXPECT_NEAR(canvas->width() * canvas->height(), 1080 * 1920, 1);
    EXPECT_NEAR(canvas->width(), canvas->height(), 1e-6);

    // A page of fixed size fits on any screen
    canvas->setHoldsPage(true);
    for (const QSizeF screen : {QSizeF(360, 640), {430, 932}, {800, 1280}}) {
        window.contentItem()->setSize(screen);
        EXPECT_GE(canvas->width(), 1080 - 1e-6);
        EXPECT_GE(canvas->height(), 1920 - 1e-6);
        EXPECT_LE(canvas->mapToScene({canvas->width(), 0}).x(), screen.width() + 1e-6);
        EXPECT_LE(canvas->mapToScene({0, canvas->height()}).y(), screen.height() + 1e-6);
    }

    ScreenCanvas inner(canvas);
    EXPECT_EQ(inner.scale(), 1);
    EXPECT_EQ(inner.size(), canvas->size());
    EXPECT_EQ(ScreenCanvas::of(root), canvas);
}

TEST_F(WindowTest, PlacementHoldsThePivotAtItsAnchor) {
    auto* parent = make(root);
    parent->setSize({400, 200});
    auto* item = make(parent);
    item->setSize({100, 50});
    item->setPosition({30, 40});
    auto* place = Placement::of(item);
    EXPECT_EQ(item->position(), QPointF(30, 40));
    EXPECT_EQ(place->position(), QPointF(-120, -35));

    place->setAnchor({1, 1});
    place->setPivot({1, 1});
    place->setPosition({-10, -10});
    EXPECT_EQ(item->position(), QPointF(290, 140));
    parent->setSize({500, 300});
    EXPECT_EQ(item->position(), QPointF(390, 240));
    item->setSize({200, 100});
    EXPECT_EQ(item->position(), QPointF(290, 190));

    item->setRotation(90); // about the pivot, wherever the item's own origin lies
    const QPointF pivot = item->mapToItem(parent, {200, 100});
    EXPECT_NEAR(pivot.x(), 490, 1e-6);
    EXPECT_NEAR(pivot.y(), 290, 1e-6);
    item->setRotation(0);

    place->setAnchorMin({0, 1});
    place->setExtraSize({-20, 0});
    EXPECT_EQ(item->width(), 480);
    parent->setWidth(300);
    EXPECT_EQ(item->width(), 280);

    auto* fromQml = load(R"(Item {
        width: 100; height: 100
        Item { objectName: "child"; width: 20; height: 20; Placement.position: Qt.point(0, -30) }
    })");
    ASSERT_TRUE(fromQml);
    EXPECT_EQ(fromQml->childItems().first()->position(), QPointF(40, 10));
}

TEST_F(WindowTest, ReparentingKeepsTheLookOnScreen) {
    auto* hand = make(root);
    hand->setPosition({100, 100});
    hand->setSize({300, 300});
    hand->setRotation(30);
    hand->setScale(2);
    auto* slot = make(root);
    slot->setPosition({500, 900});
    slot->setSize({100, 100});
    slot->setRotation(-70);
    auto* card = make(hand);
    card->setSize({60, 90});
    card->setPosition({20, 30});
    card->setRotation(5);
    auto* place = Placement::of(card);
    const auto corners = [&] {
        return std::vector{card->mapToScene({0, 0}), card->mapToScene({60, 0}), card->mapToScene({60, 90})};
    };
    const auto before = corners();
    card->setParentObject(slot, true);
    for (size_t i = 0; i < before.size(); ++i)
        EXPECT_LT((corners()[i] - before[i]).manhattanLength(), 1e-6);
    // and from there it slides into its slot
    place->setPosition({0, 0});
    const QPointF way = card->mapToItem(slot, {30, 45}) - QPointF(50, 50);
    EXPECT_LT(way.manhattanLength(), 1e-6);
}

TEST_F(WindowTest, LiftedItemsReturnExactly) {
    auto* page = load(R"(Item {
        width: 1000; height: 1000; y: 200
        Row {
            objectName: "row"
            spacing: 10
            Rectangle { width: 100; height: 100 }
            Rectangle { objectName: "second"; width: 100; height: 100 }
            Rectangle { objectName: "third"; width: 100; height: 100 }
        }
        Rectangle {
            objectName: "corner"
            width: 50; height: 50
            anchors { right: parent.right; bottom: parent.bottom }
        }
    })");
    ASSERT_TRUE(page);
    auto* layer = make(root);
    layer->setPosition({-40, 70});
    QQuickItem* const second = user.find("second");
    QQuickItem* const third = user.find("third");
    QQuickItem* const corner = user.find("corner");
    const auto places = [&] {
        return std::vector{second->mapToScene({0, 0}), third->mapToScene({0, 0}), corner->mapToScene({0, 0})};
    };
    const auto before = places();
    const auto order = second->parentItem()->childItems();
    {
        std::vector<Lifted> lifted;
        for (QQuickItem* item : {second, corner})
            lifted.emplace_back(item, layer);
        loop.step(0.02);
        layoutNow(page);
        EXPECT_EQ(places(), before);
        EXPECT_TRUE(layer->isAncestorOf(second));
        second->setScale(1.3); // as it pulses
        second->setX(7);
    }
    layoutNow(page);
    EXPECT_EQ(places(), before);
    EXPECT_EQ(second->scale(), 1);
    EXPECT_EQ(second->parentItem()->childItems(), order);
    EXPECT_TRUE(layer->childItems().isEmpty());

    Lifted orphan(second, layer);
    delete page; // its former place goes, and the item with it
    EXPECT_EQ(orphan.item(), nullptr);
    EXPECT_FALSE(orphan.putBack());
}

TEST_F(WindowTest, LaysOutAtOnceWhatIsAddedAtRunTime) {
    auto* grid = new CellGrid(root);
    grid->setColumns(3);
    grid->setSpacing({10, 20});
    grid->setRightToLeft(true);
    std::vector<SceneObject*> cells;
    for (int i = 0; i < 5; ++i) {
        cells.push_back(make(grid));
        cells.back()->setSize({100, 50.0 + i});
    }
    cells[1]->setActive(false);
    layoutNow(grid);
    EXPECT_EQ(grid->cellSize(), QSizeF(100, 54));
    EXPECT_EQ(grid->size(), QSizeF(320, 128));
    EXPECT_EQ(cells[0]->position(), QPointF(220, 0));
    EXPECT_EQ(cells[4]->position(), QPointF(220, 74));
    grid->setColumns(0);
    grid->setCellSize({40, 40});
    layoutNow(grid);
    EXPECT_EQ(grid->size(), QSizeF(190, 40));
    EXPECT_EQ(cells[4]->size(), QSizeF(40, 40));

    // Qt Quick's own kinds, nested
    auto* column = load(R"(Column {
        id: column
        property Component line: Text { width: 300; wrapMode: Text.Wrap; text: "a b c d e f g h i j k l m n o p q r s t" }
        function add() { line.createObject(column); line.createObject(inner); }
        RowLayout { id: inner; width: 300 }
    })");
    ASSERT_TRUE(column);
    const qreal before = column->height();
    QMetaObject::invokeMethod(column, "add");
    layoutNow(column);
    EXPECT_GT(column->height(), before);
    EXPECT_EQ(column->childItems().last()->y(), column->childItems().first()->height());
    EXPECT_GT(column->childItems().first()->height(), 0);
}
