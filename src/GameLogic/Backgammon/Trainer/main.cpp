#include "OutcomeTraining.h"

#include <QCommandLineParser>
#include <QCoreApplication>

#include <cstdio>

int main(int argc, char** argv) {
    QCoreApplication app(argc, argv);
    QCommandLineParser parser;
    parser.setApplicationDescription("Makes the networks of the backgammon bots.");
    parser.addHelpOption();
    parser.addPositionalArgument("networks", "\"outcome\"", "outcome");
    parser.addPositionalArgument("folder", "where to write them");
    parser.addOptions({{"minutes", "Training time.", "minutes", "60"},
                       {"players", "Threads that play, beside the one that learns.", "count", "2"},
                       {"seed", "Seed of the dice and first weights.", "seed", "1"},
                       {"resume", "Go on from the networks in the folder."}});
    parser.process(app);
    const QStringList arguments = parser.positionalArguments();
    if (arguments.size() != 2 || arguments[0] != "outcome") parser.showHelp(2);
    try {
        trainer::OutcomeTraining::Settings settings;
        settings.minutes = parser.value("minutes").toDouble();
        settings.players = parser.value("players").toInt();
        settings.seed = parser.value("seed").toULongLong();
        settings.folder = arguments[1].toStdString();
        settings.resume = parser.isSet("resume");
        trainer::OutcomeTraining(settings).run();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
