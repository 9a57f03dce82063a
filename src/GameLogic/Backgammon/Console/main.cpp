/*
 * Reads the command line and starts a match against a bot, a match of two bots or a measurement of
 * strength. Names and numbers are checked first, then every named bot is tried out, and only then
 * does the command run. The exit code is 2 for arguments that cannot be used and 1 for a failure
 * while running.
 */
#include "Play.h"
#include "Strength.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QRandomGenerator>

#include <iostream>

namespace {

QString botNames() {
    QStringList names;
    for (const NamedBot& bot : namedBots())
        names.append(QString::fromStdString(bot.name));
    return names.join(QStringLiteral(", "));
}

} // namespace

int main(int argc, char** argv) {
    QCoreApplication app(argc, argv);
    QCommandLineParser options;
    options.setApplicationDescription(
        QStringLiteral("Backgammon at the console\n\n"
                       "  play BOT             a match against a bot\n"
                       "  match BOT BOT        watch two bots\n"
                       "  strength BOT BOT     the points a game of the first\n\n"
                       "Bots: ") +
        botNames());
    options.addHelpOption();
    options.addPositionalArgument(QStringLiteral("command"), QStringLiteral("play, match or strength"));
    options.addPositionalArgument(QStringLiteral("bots"), QStringLiteral("one or two names"),
                                  QStringLiteral("BOT..."));
    options.addOptions({
        {QStringLiteral("target"), QStringLiteral("Points that win the match"), QStringLiteral("points"),
         QStringLiteral("3")},
        {QStringLiteral("games"), QStringLiteral("Games that measure strength"), QStringLiteral("count"),
         QStringLiteral("1000")},
        {QStringLiteral("seed"), QStringLiteral("Repeats a match or measurement"), QStringLiteral("number")},
    });
    // Prints the help or an error and leaves the program by itself when the options ask for help
    // or cannot be parsed.
    options.process(app);

    const QStringList arguments = options.positionalArguments();
    // A missing command does no harm here: it matches none of the commands below and ends in the
    // help text.
    const QString command = arguments.value(0);
    std::vector<const NamedBot*> bots;
    for (const QString& name : arguments.mid(1)) {
        // Null for an unknown name, which ends the program before the list is used; past this loop
        // no pointer in it is null.
        bots.push_back(findBot(name.toStdString()));
        if (bots.back()) continue;
        std::cerr << "No bot is called " << name.toStdString() << ". There are: " << botNames().toStdString()
                  << '\n';
        return 2;
    }

    const int target = options.value(QStringLiteral("target")).toInt();
    const int games = options.value(QStringLiteral("games")).toInt();
    const bool seeded = options.isSet(QStringLiteral("seed"));
    // Without the option each match gets a fresh random seed.
    const quint64 seed = seeded ? options.value(QStringLiteral("seed")).toULongLong()
                                : QRandomGenerator::global()->generate64();
    // Also catches text that is no number, since toInt turns it into 0.
    if (target < 1 || games < 1) {
        std::cerr << "The target and the number of games are 1 or more.\n";
        return 2;
    }

    try {
        // Done before the command, so that a bot without its networks stops the program instead of
        // playing on by the rearmost checker.
        for (const NamedBot* bot : bots)
            tryOut(*bot);
        if (command == QStringLiteral("play") && bots.size() == 1) {
            playMatch(*bots[0], target, seed);
        } else if (command == QStringLiteral("match") && bots.size() == 2) {
            watchMatch(*bots[0], *bots[1], target, seed);
        } else if (command == QStringLiteral("strength") && bots.size() == 2) {
            // An unseeded measurement uses seed 1 rather than the random one, so that repeated
            // runs give the same figures and bots can be compared on the same seeds.
            const Strength strength = measureStrength(*bots[0], *bots[1], games, seeded ? seed : 1);
            // The sign is forced for the average alone, to make a win or a loss plain; it is
            // switched off again before the other numbers.
            std::cout << bots[0]->name << " against " << bots[1]->name << ": " << std::showpos
                      << strength.points << std::noshowpos << " points a game, standard error "
                      << strength.error << "; " << strength.won << " of " << strength.games << " games won\n";
        } else {
            // Reached by an unknown command or a wrong number of bots; showHelp ends the program
            // with that code.
            options.showHelp(2);
        }
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
    return 0;
}
