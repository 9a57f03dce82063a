#include "App/Application.h"

#include <QGuiApplication>

int main(int argc, char** argv) {
    Application::prepareProcess();
    QGuiApplication app(argc, argv);
    Application velk;
    return velk.start() ? app.exec() : 1;
}
