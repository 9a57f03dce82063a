#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

//! Colours, kinds and states of the backgammon table, also for QML: `Backgamon.White`.
class Backgamon : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("only its values are used")

public:
    enum Mode : int { Offline = 2, Online = 32 };
    Q_ENUM(Mode)
    //! Of a line: bar, board line or tray. Of a player: a checker on the bar, checkers on their way, all of
    //! them at home or borne off.
    enum NutState : int { Dead = -1, InBoard = 0, Win = 1 };
    Q_ENUM(NutState)
    //! A colour is the index of the player who has it.
    enum Nutmode : int { none = -1, white = 0, black = 1 };
    Q_ENUM(Nutmode)

    static constexpr int Lines = 24;
    static constexpr int Checkers = 30;
    static bool isSide(int value) { return value == 0 || value == 1; }
    static bool isBoardLine(int index) { return index >= 0 && index < Lines; }
};
