#pragma once

#include "Core/App/VelkManager.h"
#include "Games/InGame/GamesChatManager.h"
#include "Games/InGame/StickerMessage.h"
#include "InputDriver.h"
#include "UI/Profile/ProfileImage.h"

#include <gtest/gtest.h>

#include <QQuickWindow>

//! What lies beside every game at an online table of the platform, by taps: another player's card, the menu's
//! entries, a message and a sticker. A person has to sit at the table, and the game to be in sight.
class BesideTheGame {
public:
    explicit BesideTheGame(InputDriver& user) : m_user(user) {}

    void useAll() {
        lookAtSomebody();
        switchSounds();
        report();
        speak();
        throwSticker();
    }

private:
    static int own() { return VelkManager::Instance()->userData->user->Id; }

    ProfileImage* findFace(QQuickItem* item) {
        auto* face = qobject_cast<ProfileImage*>(item);
        if (face && face->buttonAction == ProfileImage::ShowMiniProfileWithGame && face->user() &&
            face->user()->Id != own())
            return face;
        for (QQuickItem* child : item->childItems())
            if (ProfileImage* found = child->isVisible() ? findFace(child) : nullptr) return found;
        return nullptr;
    }
    void lookAtSomebody() {
        QQuickItem* face = findFace(m_user.find("menuButton")->window()->contentItem());
        ASSERT_TRUE(face);
        m_user.click(face);
        EXPECT_TRUE(m_user.waitFor("closeCard"));
        m_user.wait(0.5);
        m_user.click("closeCard");
        m_user.wait(0.5);
        EXPECT_FALSE(m_user.find("closeCard"));
    }
    void switchSounds() {
        const User& settings = *VelkManager::Instance()->userData->user;
        ASSERT_TRUE(m_user.click("menuButton"));
        m_user.wait(0.3);
        for (const auto& [entry, setting] :
             {std::pair("موسیقی", &User::Music), std::pair("صداها", &User::SoundEffect)})
            for (int tap = 0; tap < 2; ++tap) {
                const bool before = (settings.*setting).value_or(true);
                QQuickItem* line = m_user.findText(QString::fromUtf8(entry));
                ASSERT_TRUE(line);
                m_user.click(line);
                EXPECT_NE((settings.*setting).value_or(true), before) << entry;
            }
    }
    void report() {
        const QString title = QStringLiteral("گزارش مشکل");
        QQuickItem* entry = m_user.findText(title);
        ASSERT_TRUE(entry);
        m_user.click(entry);
        m_user.wait(0.5);
        EXPECT_TRUE(m_user.findText(title)) << "the page that asks what was wrong";
        EXPECT_FALSE(m_user.find("exitButton")) << "in place of the menu";
        for (int steps = 0; steps < 3 && m_user.findText(title); ++steps) {
            m_user.key(Qt::Key_Escape);
            m_user.wait(0.5);
        }
        EXPECT_FALSE(m_user.findText(title));
    }
    void speak() {
        const QString words = QStringLiteral("موفق باشی");
        ASSERT_TRUE(m_user.click("chatButton"));
        m_user.wait(0.3);
        ASSERT_TRUE(m_user.click("chatField"));
        m_user.type(words);
        ASSERT_TRUE(m_user.click("sendButton"));
        EXPECT_TRUE(m_user.waitFor([&] { return bubble("text") == words; })) << "it comes back";
        m_user.key(Qt::Key_Escape);
        m_user.wait(0.4);
        EXPECT_TRUE(m_user.findText(words)) << "at the own seat";
    }
    void throwSticker() {
        ASSERT_TRUE(m_user.click("stickerButton"));
        m_user.wait(0.3);
        ASSERT_TRUE(m_user.click("sticker0"));
        EXPECT_TRUE(m_user.waitFor([&] { return bubble("sticker") == QStringLiteral("stickers/laugh"); }));
    }
    static QString bubble(const char* property) {
        const auto bubbles = StickerMessage::ofChair(GamesChatManager::ResolveChairNumber(own()));
        return bubbles.empty() ? QString() : bubbles.front()->property(property).toString();
    }

    InputDriver& m_user;
};
