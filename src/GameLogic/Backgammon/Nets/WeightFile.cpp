/*
 * Reads six networks from text that holds a header line and then one number per line. A single
 * line index runs by reference through all readers, so the order of the calls is the file format:
 * header, hidden weights, output weights, hidden thresholds, output thresholds. Shapes are
 * compared with what the feature encoders produce once all six are read. Faults are thrown, so a
 * caller gets the full set or none.
 */
#include "NetErrors.h"
#include "NetFiles.h"
#include "NeuralNet.h"

#include "FeatureInputs.h"

#include <QList>
#include <QString>

#include <charconv>

namespace VelkPlyNet {

using gamelogic::InvalidDataError;
using gamelogic::NumberFormatError;

namespace {

using Lines = QList<QByteArray>;

// The whole field must be a number: "1.5x" and an empty field throw. from_chars ignores the locale
// but does not accept a leading plus, so that is skipped first.
template <typename Number>
Number parse(const QByteArray& field) {
    const char* first = field.constData();
    const char* last = first + field.size();
    if (first != last && *first == '+') ++first;
    Number value{};
    const auto [end, error] = std::from_chars(first, last, value);
    if (error != std::errc() || end != last || first == last)
        throw NumberFormatError("Not a number in the weight file: " + field.toStdString());
    return value;
}

void skipBlank(const Lines& lines, qsizetype& i) {
    while (i < lines.size() && lines[i].trimmed().isEmpty())
        ++i;
}

//! The array grows as values arrive: a header may claim anything.
std::vector<float> ReadBlock(const Lines& lines, qsizetype& i, std::int64_t count) {
    std::vector<float> values;
    for (std::int64_t slot = 0; slot < count; ++slot) {
        skipBlank(lines, i);
        if (i == lines.size()) throw InvalidDataError("Weight file ended early.");
        // By way of a double, which also holds what is too small for a float
        values.push_back(static_cast<float>(parse<double>(lines[i++].trimmed())));
    }
    return values;
}

NeuralNet ReadNet(const Lines& lines, qsizetype& i) {
    skipBlank(lines, i);
    if (i == lines.size()) throw InvalidDataError("Weight file ended before a network header.");
    const QByteArray& header = lines[i++];
    // replace works in place, hence the copy of the constant line. Runs of blanks leave empty
    // fields after the split, which the next line removes.
    QList<QByteArray> fields = QByteArray(header).replace('\t', ' ').trimmed().split(' ');
    fields.removeAll({});
    const InvalidDataError bad("Bad network header: " + header.toStdString());
    if (fields.size() < 6) throw bad;
    // Parsed as int but kept in 64 bits, so that inputs * hidden cannot overflow.
    const std::int64_t inputs = parse<int>(fields[0]);
    const std::int64_t hidden = parse<int>(fields[1]);
    const std::int64_t outputs = parse<int>(fields[2]);
    if (inputs < 0 || hidden < 0 || outputs < 0) throw bad;

    const auto betaHidden = static_cast<float>(parse<double>(fields[4]));
    const auto betaOutput = static_cast<float>(parse<double>(fields[5]));
    auto hiddenWeight = ReadBlock(lines, i, inputs * hidden);
    auto outputWeight = ReadBlock(lines, i, hidden * outputs);
    auto hiddenThreshold = ReadBlock(lines, i, hidden);
    auto outputThreshold = ReadBlock(lines, i, outputs);

    // The sizes are filled in only now, when ReadBlock has delivered exactly as many values as
    // they call for.
    NeuralNet net(0, 0, 0, betaHidden, betaOutput);
    net.Inputs = static_cast<int>(inputs);
    net.Hidden = static_cast<int>(hidden);
    net.Outputs = static_cast<int>(outputs);
    net.HiddenWeight = std::move(hiddenWeight);
    net.OutputWeight = std::move(outputWeight);
    net.HiddenThreshold = std::move(hiddenThreshold);
    net.OutputThreshold = std::move(outputThreshold);
    return net;
}

// The hidden width is left open; the five outputs must match the engine's Result.
void Expect(const NeuralNet& net, int inputs, const char* name) {
    if (net.Inputs == inputs && net.Outputs == 5) return;
    throw InvalidDataError("Unexpected " + std::string(name) + " network shape " +
                           std::to_string(net.Inputs) + "x" + std::to_string(net.Hidden) + "x" +
                           std::to_string(net.Outputs) + ".");
}

} // namespace

std::vector<NeuralNet> WeightFile::Load(const std::string& path) {
    return Parse(gamelogic::readWholeFile(path));
}

std::vector<NeuralNet> WeightFile::Parse(const QByteArray& text) {
    // Even empty text splits into one line, so lines[0] exists. A carriage return left at a line's
    // end is trimmed by the readers.
    const Lines lines = text.split('\n');
    const QString first = QString::fromUtf8(lines[0]);
    qsizetype i = !first.isEmpty() && first[0].isLetter() ? 1 : 0; // a version banner

    std::vector<NeuralNet> nets;
    for (int n = 0; n < 6; ++n)
        nets.push_back(ReadNet(lines, i));
    // Several networks share a shape, so these checks cannot notice two of them swapped; the order
    // in the file decides.
    Expect(nets[0], FeatureInputs::ContactInputs, "contact");
    Expect(nets[1], FeatureInputs::RaceInputs, "race");
    Expect(nets[2], FeatureInputs::ContactInputs, "crashed");
    Expect(nets[3], FeatureInputs::PruneInputs, "prune-contact");
    Expect(nets[4], FeatureInputs::PruneInputs, "prune-crashed");
    Expect(nets[5], FeatureInputs::PruneInputs, "prune-race");
    return nets;
}

} // namespace VelkPlyNet
