/*
 * Services for tests, which set the answers in public fields and read there what was asked. Only
 * the virtual methods are replaced, so the checks in Links::open(), Links::openMarket() and
 * LocalNotifications::schedule() run as they do on a real device. RecordingDevice makes one of
 * each service, and device() hands the same objects to the code under test.
 */
#pragma once

#include "Host/Device/Device.h"

#include <QSet>
#include <QStringList>

#include <map>
#include <vector>

namespace host {

// The zone and the offset are separate fields that agree at first, as 210 minutes are 3:30 hours;
// a test that changes one has to change the other itself.
struct RecordingInfo : DeviceInfo {
    DeviceFacts values;
    QSize pixels = QSize(1080, 1920);
    QString zone = QStringLiteral("Asia/Tehran");
    int offsetMinutes = 210;
    Reachability network = Reachability::Wifi;

    const DeviceFacts& facts() const override { return values; }
    QSize screenPixels() const override { return pixels; }
    QString timeZone() const override { return zone; }
    int utcOffsetMinutes() const override { return offsetMinutes; }
    Reachability reachability() const override { return network; }
};

// The using lines make the setters public, so that a test can play the system's part. quit()
// counts the call and reports quitting, but the process goes on.
struct RecordingState : AppState {
    int quits = 0;

    using AppState::setFocused;
    using AppState::setPaused;
    using AppState::setQuitting;
    void setWindow(QWindow*) override {}
    void quit() override {
        ++quits;
        setQuitting();
    }
};

struct RecordingPermissions : Permissions {
    QSet<int> granted;
    std::vector<Permission> requests;
    bool grantsRequests = false;

    void grant(Permission permission) { granted.insert(int(permission)); }
    bool isGranted(Permission permission) const override { return granted.contains(int(permission)); }
    void request(Permission permission) override {
        requests.push_back(permission);
        // With grantsRequests set, Permissions::ask() finds the grant right after its request and
        // returns without waiting. Otherwise it waits until the test calls grant() or the time is
        // up.
        if (grantsRequests) grant(permission);
    }
};

struct RecordingLinks : Links {
    // Applies to links that pass the checks. A refused one gives Failed whatever is set here, and
    // is not recorded.
    DeviceOutcome outcome = DeviceOutcome::Done;
    std::vector<QUrl> opened;
    std::vector<MarketIntent> intents;

protected:
    DeviceOutcome openChecked(const QUrl& url) override {
        opened.push_back(url);
        return outcome;
    }
    DeviceOutcome openMarketChecked(const MarketIntent& intent) override {
        intents.push_back(intent);
        return outcome;
    }
};

struct RecordingNotifications : LocalNotifications {
    std::vector<NotificationChannel> channels;
    std::map<int, LocalNotification> scheduled;
    std::vector<int> cancelled;
    int lastId = 0;

    // Registering an id twice leaves two entries, so that a test sees both calls.
    void registerChannel(const NotificationChannel& channel) override { channels.push_back(channel); }
    void cancel(int id) override {
        // Noted even if nothing is scheduled under this number.
        cancelled.push_back(id);
        scheduled.erase(id);
    }

protected:
    int add(const LocalNotification& notification) override {
        // Counts from 1, since schedule() returns 0 for a refusal. Nothing comes due here: an
        // entry stays until it is cancelled.
        scheduled.emplace(++lastId, notification);
        return lastId;
    }
};

struct RecordingClipboard : Clipboard {
    QString content;
    QString text() const override { return content; }
    void setText(const QString& text) override { content = text; }
};

struct RecordingShareSheet : ShareSheet {
    DeviceOutcome outcome = DeviceOutcome::Done;
    std::vector<std::pair<QString, QString>> shared; //!< text and subject

protected:
    DeviceOutcome open(const QString& text, const QString& subject) override {
        shared.emplace_back(text, subject);
        return outcome;
    }
};

struct RecordingScreen : ScreenWake {
    bool isAwake = false;
    void keepAwake(bool awake) override { isAwake = awake; }
};

//! Services that do nothing but remember what they were asked, and answer what a test sets.
struct RecordingDevice {
    // Held by their own types, so that a test reaches the fields that the interfaces do not have.
    std::shared_ptr<RecordingInfo> info = std::make_shared<RecordingInfo>();
    std::shared_ptr<RecordingState> state = std::make_shared<RecordingState>();
    std::shared_ptr<RecordingPermissions> permissions = std::make_shared<RecordingPermissions>();
    std::shared_ptr<RecordingLinks> links = std::make_shared<RecordingLinks>();
    std::shared_ptr<RecordingNotifications> notifications = std::make_shared<RecordingNotifications>();
    std::shared_ptr<RecordingClipboard> clipboard = std::make_shared<RecordingClipboard>();
    std::shared_ptr<RecordingShareSheet> shareSheet = std::make_shared<RecordingShareSheet>();
    std::shared_ptr<RecordingScreen> screen = std::make_shared<RecordingScreen>();

    Device device() const {
        // The order must be that of the fields in Device. The pointers are shared, so what a test
        // sets later still takes effect, and the services outlive this object if the Device does.
        return {info, state, permissions, links, notifications, clipboard, shareSheet, screen};
    }
};

} // namespace host
