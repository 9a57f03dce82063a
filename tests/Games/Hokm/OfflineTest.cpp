#include "HokmFixture.h"

TEST_F(HokmTest, AMatchIsPlayedByTapsAlone) {
    enter("Hokm", PracticeTable::makeRoom(2, 4));
    user.wait(1);
    shoot("hokm-loading");
    user.wait(5.5);
    shoot("hokm-start");
    user.wait(4);
    shoot("hokm-trump");
    ASSERT_TRUE(stepUntil([&] {
        const bool mayFollow = !own().isused && table().table->trick->count() > 1;
        if (!mayFollow) tapWhatIsOffered();
        return mayFollow;
    }));
    user.wait(0.5);
    shoot("hokm-turn");
    ASSERT_TRUE(playToTheEnd());
    user.wait(0.5);
    shoot("hokm-result");
    user.click("leaveButton");
    user.wait(0.1);
    EXPECT_EQ(app.scenes().count(), 1);
}
