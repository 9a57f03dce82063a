/*
 * Reads the command line, picks one of two trainings by the first argument and runs it to its end.
 * Both get the minutes and the seed, while `players`, `back` and `resume` reach only the outcome
 * training. Wrong arguments lead to the help text and exit code 2, an exception from a training to
 * its message on stderr and exit code 1.
 */
#include "OutcomeTraining.h"
#include "PlyNetTraining.h"

#include <QCommandLineParser>
#include <QCoreApplication>

#include <cstdio>

int main(int argc, char** argv) {
    QCoreApplication app(argc, argv);
    QCommandLineParser parser;
    parser.setApplicationDescription("Makes the networks of the backgammon bots.");
    parser.addHelpOption();
    parser.addPositionalArgument("networks", "outcome or plynet", "outcome|plynet");
    parser.addPositionalArgument(
        "folder", "Where contact.onnx and race.onnx are written, or read to fit plynet.weights.");
    parser.addPositionalArgument("file", "Where plynet.weights is written.", "[file]");
    // An option with a value name expects a value and falls back on its default; `resume` has
    // neither and is a plain switch.
    parser.addOptions({{"minutes", "Training time.", "minutes", "60"},
                       {"players", "Threads that play, beside the one that learns.", "count", "2"},
                       {"seed", "Seed of the dice and first weights.", "seed", "1"},
                       {"back", "Share of the time for lessons that look back.", "share", "0.6"},
                       {"resume", "Go on from the networks in the folder."}});
    // Ends the program itself after `--help` or an unknown option.
    parser.process(app);
    const QStringList arguments = parser.positionalArguments();
    // `value(0)` gives an empty string when there are no arguments, where `[0]` would be out of
    // range.
    const QString networks = arguments.value(0);
    // `showHelp` doesn't return, so `arguments[1]`, and for plynet `arguments[2]`, exist below.
    // "plynet nets" has two arguments instead of three and stops here.
    if (arguments.size() != (networks == "plynet" ? 3 : 2)) parser.showHelp(2);
    const double minutes = parser.value("minutes").toDouble();
    const quint64 seed = parser.value("seed").toULongLong();
    try {
        if (networks == "outcome") {
            trainer::OutcomeTraining({.minutes = minutes,
                                      .players = parser.value("players").toInt(),
                                      .seed = seed,
                                      .folder = arguments[1].toStdString(),
                                      .backShare = parser.value("back").toDouble(),
                                      .resume = parser.isSet("resume")})
                .run();
        } else if (networks == "plynet") {
            trainer::PlyNetTraining({.minutes = minutes,
                                     .seed = seed,
                                     .outcomeFolder = arguments[1].toStdString(),
                                     .file = arguments[2].toStdString()})
                .run();
        } else {
            // Reached by two arguments whose first is neither of the known words.
            parser.showHelp(2);
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
