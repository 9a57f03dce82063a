#pragma once

#include "Core/Records/Chest.h"
#include "Core/Records/Game.h"

#include <QVariant>
#include <QtQml/qqmlregistration.h>

#include <functional>

//! Chests as cards above a screen, which owns the panel and shows it in its view:
//!
//!     class MyPanel : public PanelBase {
//!         Q_PROPERTY(ChestShowPanel* chestShowPanel READ chestShowPanel CONSTANT)
//!         ChestShowPanel* chestShowPanel() { return &m_chest; }
//!         ChestShowPanel m_chest;
//!     };
//!     ChestSheet { panel: page.panel.chestShowPanel }   // last in the view's root item
//!
//! The owner closes it when it is hidden, and lets the back key close it first.
class ChestPanel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("screens own them")
    Q_PROPERTY(bool isOpen READ isOpen NOTIFY isOpenChanged)
    Q_PROPERTY(QString title READ title CONSTANT)
    Q_PROPERTY(bool isChoice READ isChoice CONSTANT)
    //! `id`, `name`, `price`, `canChoose`, and the prizes `winCoin`, `winGem`, `winTicket`, `winRank`,
    //! `winLevel`, `loseRank`, `loseLevel`, all texts; those that the catalogue doesn't give are missing.
    Q_PROPERTY(QVariantList cards READ cards NOTIFY cardsChanged)

public:
    using QObject::QObject;

    bool isOpen() const { return m_isOpen; }
    virtual QString title() const = 0;
    virtual bool isChoice() const { return false; }
    const QVariantList& cards() const { return m_cards; }

    //! A tap on a card.
    Q_INVOKABLE virtual void ChestItemButtonClick(int /*chestId*/) {}
    Q_INVOKABLE void ChestChoicePanelBackgroundButtonClick() { close(); }
    void close() { setOpen(false); }

signals:
    void isOpenChanged();
    void cardsChanged();

protected:
    //! Makes the cards and opens the panel.
    void show(const List<Chest>& chests, const List<ChestDetail>& details);

private:
    void setOpen(bool open);

    bool m_isOpen = false;
    QVariantList m_cards;
};

//! The chests that a game offers, to choose one:
//!
//!     m_chests.SetCallback([this](int chestId) { play(chestId); });
//!     m_chests.InitializePanel(game.get());
//!
//! One that costs more than the user has cannot be chosen.
class ChestChoicePanel : public ChestPanel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("screens own them")

public:
    using ChestPanel::ChestPanel;

    void InitializePanel(const Game* game);
    void SetCallback(std::function<void(int chestId)> callback) {
        jobCompletedCallback = std::move(callback);
    }
    void ChestItemButtonClick(int chestId) override;
    QString title() const override;
    bool isChoice() const override { return true; }

    std::function<void(int chestId)> jobCompletedCallback;
};

//! One chest to look at.
class ChestShowPanel : public ChestPanel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("screens own them")

public:
    using ChestPanel::ChestPanel;

    void InitializePanel(int chestId);
    QString title() const override;
};
