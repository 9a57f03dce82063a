/*
 * Registers the tic-tac-toe scene with the app during static initialisation.
 */
#include "Core/App/Feature.h"

static const Feature tictactoe = Feature("Velk.TicTacToe").scene("Dooz", "TicTacToeScene.qml");
