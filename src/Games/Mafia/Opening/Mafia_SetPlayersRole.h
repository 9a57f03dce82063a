#pragma once

#include "Games/Kit/TableWidget.h"

//! Deals a card to every seat and brings the user's own to the middle, where it can be turned over. Lies over
//! the table until the first day begins.
class Mafia_SetPlayersRole : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(MafiaSetPlayersRole)
    //! The cards are being dealt.
    Q_PROPERTY(bool deals MEMBER setRolesText NOTIFY changed)
    Q_PROPERTY(bool canTurn MEMBER tabCardButton NOTIFY changed)
    Q_PROPERTY(QString roleIcon MEMBER roleHeadIcon NOTIFY changed)
    //! Its items are the cards, in the order of the seats; each has the `target` that it goes to.
    Q_PROPERTY(QQuickItem* cards MEMBER PlayersCard)
    Q_PROPERTY(QQuickItem* ownCard MEMBER m_ownCard)

public:
    using TableWidget::TableWidget;

    //! Begins, once.
    void Open();
    //! Also while it is closed.
    void FillRoleDataOnUI();
    //! The first day begins, or the game runs already.
    void EndFirstShowRole();

    double moveDuration = 0.5, moveStagger = 0.05;

private:
    host::Routine PlayShowCard();

    QQuickItem *PlayersCard = nullptr, *m_ownCard = nullptr;
    bool setRolesText = true, tabCardButton = false;
    QString roleHeadIcon;
    bool IsAnimationDone = false, DeActiveOnce = false;
};

//! The user's role card: its picture, and on the back what the role can do. The user's panel shows its name
//! and icon throughout the game.
class MafiaUIOwnerCard : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString role MEMBER RoleName NOTIFY changed)
    Q_PROPERTY(QString icon MEMBER RoleIcon NOTIFY changed)
    Q_PROPERTY(QString description MEMBER Back_Discription NOTIFY changed)
    Q_PROPERTY(QString picture MEMBER FrontCard NOTIFY changed)
    Q_PROPERTY(bool isTurned MEMBER m_isTurned NOTIFY changed)
    Q_PROPERTY(QQuickItem* card MEMBER cardTransform)

public:
    using TableWidget::TableWidget;

    void GetPlayerRole(int role);
    //! Turns it over.
    Q_INVOKABLE void TabCard();

private:
    QString RoleName, RoleIcon, Back_Discription, FrontCard;
    QQuickItem* cardTransform = nullptr;
    bool m_isTurned = false, inProccess = false;
};
