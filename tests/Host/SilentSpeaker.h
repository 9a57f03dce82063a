#pragma once

#include <QFile>
#include <QProcess>
#include <QStandardPaths>
#include <QTemporaryDir>
#include <QTest>

//! A sound server of the test's own, whose only device plays into nothing in real time.
class SilentSpeaker {
public:
    //! Why what needs one is left out on this machine; null where it isn't, as always in CI.
    static const char* whyNot() {
        const bool isThere = !QStandardPaths::findExecutable("pulseaudio").isEmpty();
        return isThere || qEnvironmentVariableIsSet("CI") ? nullptr
                                                          : "there is no pulseaudio to play the sound device";
    }

    SilentSpeaker() {
        const QString socket = m_folder.filePath("sound");
        // Neither the user's sound server nor their settings take part
        auto environment = QProcessEnvironment::systemEnvironment();
        for (const char* name : {"HOME", "XDG_RUNTIME_DIR", "XDG_CONFIG_HOME", "PULSE_STATE_PATH"})
            environment.insert(name, m_folder.path());
        m_server.setProcessEnvironment(environment);
        m_server.setStandardErrorFile(QProcess::nullDevice());
        m_server.start("pulseaudio",
                       {"-n", "--daemonize=no", "--use-pid-file=no", "--exit-idle-time=-1",
                        "--load=module-null-sink",
                        "--load=module-native-protocol-unix auth-anonymous=1 socket=" + socket});
        m_runs = QTest::qWaitFor([&] { return QFile::exists(socket); }, 10000);
        qputenv("PULSE_SERVER", "unix:" + socket.toLocal8Bit());
    }
    ~SilentSpeaker() {
        m_server.terminate();
        m_server.waitForFinished();
    }
    bool runs() const { return m_runs; }

private:
    QTemporaryDir m_folder;
    QProcess m_server;
    bool m_runs = false;
};
