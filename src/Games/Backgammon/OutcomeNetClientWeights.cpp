/*
 * Brings the two packaged network files, contact and race, into the engine. TryLoadFromDisk()
 * reads them directly and reports failure only by its result; LoadFromPackage() fetches them one
 * after the other through Qt's network access and records a failure in Failed and Error. Both do
 * nothing once the engine is ready, and the engine gets either both files or neither.
 */
#include "Games/Backgammon/OutcomeNetClientWeights.h"

#include "GameLogic/Backgammon/Nets/NetFiles.h"
#include "GameLogic/Backgammon/Nets/OutcomeNetEngine.h"
#include "Logging/VelkLog.h"

#include <QDir>
#include <QNetworkAccessManager>
#include <QNetworkReply>

#include <memory>

using gamelogic::OutcomeNetEngine;

bool OutcomeNetClientWeights::Failed = false;
QString OutcomeNetClientWeights::Error;

static const QString Contact = QStringLiteral("contact.onnx");
static const QString Race = QStringLiteral("race.onnx");

static QString packagedFolder() { return QString::fromStdString(gamelogic::NetFolders::current().packaged); }

QString OutcomeNetClientWeights::DiskPath(const QString& fileName) {
    return QDir(packagedFolder()).filePath(QLatin1String(OutcomeNetEngine::WeightsFolder) + u'/' + fileName);
}

QString OutcomeNetClientWeights::PackageUrl(const QString& fileName) {
    // Backslashes are turned and one closing slash is ensured, so "C:\app" and "C:/app/" lead to
    // the same address.
    QString folder = packagedFolder().replace(u'\\', u'/');
    if (!folder.endsWith(u'/')) folder += u'/';
    return folder + QLatin1String(OutcomeNetEngine::WeightsFolder) + u'/' + fileName;
}

bool OutcomeNetClientWeights::TryLoadFromDisk() {
    if (OutcomeNetEngine::IsReady()) return true;
    const std::string contact = DiskPath(Contact).toStdString(), race = DiskPath(Race).toStdString();
    if (!gamelogic::isFile(contact) || !gamelogic::isFile(race)) return false;
    try {
        // Files that are there can still be refused by an exception, which counts as not loaded.
        OutcomeNetEngine::UseWeights(gamelogic::readWholeFile(contact), gamelogic::readWholeFile(race));
    } catch (const std::exception& error) {
        VelkLog::Warning(QString::fromUtf8(error.what()));
        return false;
    }
    Failed = false;
    Error.clear();
    return true;
}

host::Routine OutcomeNetClientWeights::LoadFromPackage() {
    if (OutcomeNetEngine::IsReady()) co_return;
    QByteArray contact, race;
    QString contactError, raceError;
    // These write into locals of this routine. That holds because both reads are awaited here, so
    // the locals outlive the calls.
    const OnBytes takeContact = [&](const QByteArray& bytes) { contact = bytes; };
    const OnBytes takeRace = [&](const QByteArray& bytes) { race = bytes; };
    const OnError failContact = [&](const QString& why) { contactError = why; };
    const OnError failRace = [&](const QString& why) { raceError = why; };
    co_await Read(Contact, takeContact, failContact);
    co_await Read(Race, takeRace, failRace);

    // If both reads fail, the first error is kept. An exception from the engine replaces it below.
    QString why = !contactError.isEmpty() ? contactError : raceError;
    if (!contact.isEmpty() && !race.isEmpty()) {
        try {
            OutcomeNetEngine::UseWeights(contact, race);
            Failed = false;
            Error.clear();
            co_return;
        } catch (const std::exception& error) {
            why = QString::fromUtf8(error.what());
        }
    }
    Failed = true;
    Error = !why.isEmpty() ? why : QStringLiteral("شبکه outcome-net از StreamingAssets خوانده نشد.");
    VelkLog::Error(Error);
}

// The parameters are taken by value, because the routine is suspended while it waits and
// references to a caller's temporaries could dangle.
host::Routine OutcomeNetClientWeights::Read(QString fileName, OnBytes onBytes, OnError onError) {
    QNetworkAccessManager requests;
    // Files inside the program have paths that begin with a colon
    const QString address = PackageUrl(fileName);
    // A path such as ":/nets/race.onnx" becomes "qrc:/nets/race.onnx"; other paths become file
    // addresses.
    const QUrl url =
        address.startsWith(u':') ? QUrl(QStringLiteral("qrc") + address) : QUrl::fromLocalFile(address);
    // Declared after the access manager, so the reply is destroyed before it.
    const std::unique_ptr<QNetworkReply> reply(requests.get(QNetworkRequest(url)));
    const host::Until finished([&] { return reply->isFinished(); });
    co_await finished;
    // An empty file is treated like a failed request.
    const QByteArray bytes = reply->error() == QNetworkReply::NoError ? reply->readAll() : QByteArray();
    if (!bytes.isEmpty())
        onBytes(bytes);
    else
        onError(fileName + QStringLiteral(": ") + reply->errorString());
}
