/*
 * Describes a Linux desktop and the app on it. The constructor fills m_facts once, with helpers
 * that read /sys, sysconf, Qt and a short-lived OpenGL context. The device identifier among them
 * is a hash over the machine, the package, the data folder and a secret kept in a file. Screen
 * size, time zone, UTC offset and reachability can change while the app runs, so they are looked
 * up at each call.
 */
#include "Host/Device/DesktopInfo.h"

#include "Host/Files/AppFolders.h"
#include "Host/Files/FileReplace.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QDir>
#include <QFile>
#include <QGuiApplication>
#include <QLocale>
#include <QNetworkInformation>
#include <QNetworkInterface>
#include <QOffscreenSurface>
#include <QOpenGLContext>
#include <QOpenGLFunctions>
#include <QQuickWindow>
#include <QRandomGenerator>
#include <QScreen>
#include <QStandardPaths>
#include <QSysInfo>
#include <QTemporaryFile>
#include <QTimeZone>

#include <unistd.h>

namespace host {
namespace {

// What only this user can read, made at the first start; null if it can't be kept. It lies apart from the
// data folder, so that who loses that remains the same device.
QByteArray secretPart(const QString& packageId) {
    static constexpr int Length = 64;
    const QString folder =
        QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + u'/' + packageId;
    const QString path = folder + QStringLiteral("/device");
    // A file that is already there is not written again, or the identifier built from it would
    // change.
    if (!QFile::exists(path)) {
        QByteArray random(Length / 2, Qt::Uninitialized);
        QRandomGenerator::system()->fillRange(reinterpret_cast<quint32*>(random.data()), random.size() / 4);
        QDir().mkpath(folder);
        // The final name is given only after all 64 hexadecimal digits of the 32 random bytes are
        // written and flushed, so a reader doesn't meet a half-written secret. Unless the rename
        // succeeds, the temporary file deletes itself at the end of this block.
        QTemporaryFile fresh(path + QStringLiteral(".XXXXXX")); // for its owner alone
        // Another instance may be quicker: then its part stays
        if (fresh.open() && fresh.write(random.toHex()) == Length && flushToDevice(fresh) &&
            fresh.rename(path))
            fresh.setAutoRemove(false);
    }
    // Read back even when this call has just written it: if another instance won the race, both
    // must use the same secret.
    QFile file(path);
    const QByteArray secret = file.open(QIODevice::ReadOnly) ? file.read(Length) : QByteArray();
    return secret.size() == Length ? secret : QByteArray();
}

// The machine's own identifier is not to be passed on and no secret, and each data folder is an installation
// of its own: two instances on one machine are two devices.
QString makeDeviceId(const QString& packageId) {
    const QByteArray machine = QSysInfo::machineUniqueId(), secret = secretPart(packageId);
    // No identifier is better than one made without the secret, which would change as soon as the
    // secret could be kept.
    if (machine.isEmpty() || secret.isEmpty()) return {};
    // The line breaks keep the parts apart; without them "ab" and "c" would hash like "a" and
    // "bc". Changing the order, a separator or a part gives existing installations a new
    // identifier.
    const QByteArray all = machine + '\n' + packageId.toUtf8() + '\n' + dataRoot().toUtf8() + '\n' + secret;
    return QString::fromLatin1(QCryptographicHash::hash(all, QCryptographicHash::Sha256).left(16).toHex());
}

QString readLine(const char* path) {
    QFile file(QString::fromLatin1(path));
    return file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readLine()).trimmed() : QString();
}

// Trimming drops the space that is left when one of the two files gives nothing. If both give
// nothing, the result is of the form "PC x86_64".
QString findModel() {
    const QString model =
        (readLine("/sys/class/dmi/id/sys_vendor") + u' ' + readLine("/sys/class/dmi/id/product_name"))
            .trimmed();
    return model.isEmpty() ? QStringLiteral("PC ") + QSysInfo::currentCpuArchitecture() : model;
}

// The software renderer is checked first, since an OpenGL context could then name a driver that
// the app does not draw with.
QString findGraphics() {
    if (QQuickWindow::sceneGraphBackend() == u"software" ||
        qEnvironmentVariable("QT_QUICK_BACKEND") == u"software")
        return QStringLiteral("Software renderer");
    QOpenGLContext context;
    QOffscreenSurface surface;
    surface.create();
    if (!context.create() || !context.makeCurrent(&surface)) return QStringLiteral("unknown");
    const auto* name = reinterpret_cast<const char*>(context.functions()->glGetString(GL_RENDERER));
    // The text belongs to the driver, so it is copied while the context is still current.
    const QString graphics = QString::fromUtf8(name);
    context.doneCurrent();
    return graphics;
}

QString findLanguage() {
    const QLocale::Language language = QLocale::system().language();
    return QLocale::languageToString(language == QLocale::C ? QLocale::English : language);
}

// Fills up short versions: "2" becomes "2.0.0" and "1.4" becomes "1.4.0". Longer ones stay as they
// are.
QString threeParts(QString version) {
    while (version.count(u'.') < 2)
        version += QStringLiteral(".0");
    return version;
}

} // namespace

DesktopInfo::DesktopInfo(const AppIdentity& app) {
    m_facts.app = app;
    m_facts.app.version = threeParts(app.version);
    m_facts.buildCode = QStringLiteral("1");
#ifndef NDEBUG
    m_facts.debugBuild = true;
#endif
    m_facts.deviceId = makeDeviceId(app.packageId);
    m_facts.model = findModel();
    m_facts.platform = QStringLiteral("Linux");
    m_facts.system =
        QStringLiteral("%1 (%2 %3)")
            .arg(QSysInfo::prettyProductName(), QSysInfo::kernelType(), QSysInfo::kernelVersion());
    // The cast keeps the product in 64 bits even where long has 32: 4194304 pages of 4096 bytes
    // make 16384 megabytes.
    m_facts.memoryMegabytes = int(qint64(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) / (1024 * 1024));
    m_facts.graphics = findGraphics();
    m_facts.language = findLanguage();
}

QSize DesktopInfo::screenPixels() const {
    const QScreen* screen = QGuiApplication::primaryScreen();
    // Qt gives the size in device-independent pixels: 1280 x 720 at a ratio of 1.5 is 1920 x 1080
    // real ones. Without a screen the size is invalid.
    return screen ? screen->size() * screen->devicePixelRatio() : QSize();
}

QString DesktopInfo::timeZone() const { return QString::fromUtf8(QTimeZone::systemTimeZoneId()); }

int DesktopInfo::utcOffsetMinutes() const { return QDateTime::currentDateTime().offsetFromUtc() / 60; }

Reachability DesktopInfo::reachability() const {
    using Info = QNetworkInformation;
    static const bool loaded = Info::loadBackendByFeatures(Info::Feature::Reachability);
    if (const Info* info = loaded ? Info::instance() : nullptr) {
        // The order matters: a lost connection outweighs the medium, and whatever else is known,
        // even a merely local network, counts as Wi-Fi. Only an unknown state goes on to the
        // interfaces below.
        if (info->reachability() == Info::Reachability::Disconnected) return Reachability::None;
        if (info->transportMedium() == Info::TransportMedium::Cellular) return Reachability::Mobile;
        if (info->reachability() != Info::Reachability::Unknown) return Reachability::Wifi;
    }
    // Without a network service to ask, a running interface with an address has to do
    for (const QNetworkInterface& network : QNetworkInterface::allInterfaces()) {
        // The loopback interface has an address even on a machine without a network, so it must
        // not count.
        const auto flags = network.flags();
        if (flags.testFlag(QNetworkInterface::IsRunning) && !flags.testFlag(QNetworkInterface::IsLoopBack) &&
            !network.addressEntries().isEmpty())
            return Reachability::Wifi;
    }
    return Reachability::None;
}

} // namespace host
