/*
 * Runs the network demo on standard output and returns its result; an exception is printed and
 * gives exit code 1.
 */
#include "GameLogic/Backgammon/Nets/PlyNetDemo.h"

#include <QCoreApplication>

#include <iostream>

int main(int argc, char** argv) {
    QCoreApplication app(argc, argv);
    try {
        return VelkPlyNet::Demo::Program::Main(std::cout);
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
