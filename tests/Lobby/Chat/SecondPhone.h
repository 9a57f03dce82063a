#pragma once

#include "InputDriver.h"

#include <QCoreApplication>
#include <QProcess>

//! Somebody else with the same app, in a process of its own. Both apps go on while one waits for the other.
class SecondPhone {
public:
    //! A new device, or the one of that name.
    explicit SecondPhone(InputDriver& first, const QString& device = {}) : m_first(first) {
        m_process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        m_process.start(QCoreApplication::applicationDirPath() + "/second_phone",
                        device.isEmpty() ? QStringList() : QStringList(device));
        m_userId = answer().toInt();
    }
    ~SecondPhone() {
        m_process.closeWriteChannel();
        if (!m_process.waitForFinished(10000)) m_process.kill();
        m_process.waitForFinished();
    }

    //! 0 when the app did not come up.
    int userId() const { return m_userId; }
    // Parts go by their names or by what can be read on them. All but `type` wait for them
    bool tap(const QString& what) { return ask("tap", what); }
    bool sees(const QString& what) { return ask("see", what); }
    bool misses(const QString& what) { return ask("miss", what); }
    bool type(const QString& text) { return ask("type", text); }
    //! Of the open conversation by their numbers, newest first.
    QByteArray messages() {
        m_process.write("messages\n");
        return answer();
    }
    void shot(const QString& name) {
        const QString folder = qEnvironmentVariable("VELK_SCREENSHOTS");
        if (!folder.isEmpty()) ask("shot", folder + u'/' + name + ".png");
    }

private:
    bool ask(const char* verb, const QString& what) {
        m_process.write(verb + (' ' + what.toUtf8()) + '\n');
        return answer() == "yes";
    }
    QByteArray answer() {
        // It answers by itself when it has waited long enough, by its own clock
        constexpr double longest = 240;
        m_first.waitFor(
            [this] { return m_process.canReadLine() || m_process.state() == QProcess::NotRunning; }, longest);
        return m_process.readLine().trimmed();
    }

    InputDriver& m_first;
    QProcess m_process;
    int m_userId = 0;
};
