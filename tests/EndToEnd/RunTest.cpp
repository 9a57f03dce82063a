/*
 * Runs the project's real start and build scripts on a tiny project in a temporary folder. The
 * "program" there is a shell script that CMake only copies, and it echoes a word that the test
 * wrote into it. The word found in the log thus tells which sources were built and started. Each
 * test gets its own folder and its own copy of the environment, and changes them before it calls
 * run.
 */
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QDir>
#include <QProcess>
#include <QRegularExpression>
#include <QTemporaryDir>

#include <unistd.h>

namespace {

//! A small project around the real scripts. Its app tells what stands in its source.
class RunTest : public testing::Test {
protected:
    RunTest() {
        // The project lies three levels above the folder of the test's own program.
        const QDir project(QCoreApplication::applicationDirPath() + "/../../..");
        // The folders are made first, as QFile::copy doesn't create them.
        QDir(folder.path()).mkpath("first/tools");
        for (const char* name : {"run", "tools/build", "CMakePresets.json"})
            EXPECT_TRUE(QFile::copy(project.filePath(name), folder.filePath("first/") + name));
        // An empty script takes the place of the real one, so the tests install nothing on the
        // machine.
        write("first/tools/install-packages", "#!/bin/sh\n");
        write("first/CMakeLists.txt", "cmake_minimum_required(VERSION 3.25)\n"
                                      "project(small CXX)\n"
                                      "foreach(name velk velk-platform)\n"
                                      "  add_custom_target(${name} COMMAND ${CMAKE_COMMAND} -E copy\n"
                                      "    ${CMAKE_SOURCE_DIR}/app ${CMAKE_BINARY_DIR}/${name})\n"
                                      "endforeach()\n");
        tell("first");
    }
    // An existing file is emptied first, so tell can change what an app says. All files become
    // executable, because most of them are run as scripts.
    void write(const QString& name, const QByteArray& text) {
        QFile file(folder.filePath(name));
        EXPECT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(text);
        file.setPermissions(file.permissions() | QFile::ExeOwner);
    }
    void tell(const QString& project) { write(project + "/app", "#!/bin/sh\necho " + project.toUtf8()); }
    //! What the app of a project says that is started by a command.
    QString run(const QString& command, const QString& project, int status = 0) {
        QProcess shell;
        shell.setProcessEnvironment(environment);
        // What the script itself prints goes to the test's output; the app's words are read from
        // the log.
        shell.setProcessChannelMode(QProcess::ForwardedChannels);
        shell.start(folder.filePath(command), QStringList());
        EXPECT_TRUE(shell.waitForFinished(60'000));
        EXPECT_EQ(shell.exitCode(), status);
        QFile log(folder.filePath(project + "/build/velk.log"));
        // Without a log the answer is empty, which is how a test sees that no app was started.
        return log.open(QIODevice::ReadOnly) ? log.readAll().trimmed() : QString();
    }
    QTemporaryDir folder;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
};

} // namespace

TEST_F(RunTest, AProjectThatWasMovedOrCopiedBuildsItsOwnSources) {
    EXPECT_EQ(run("first/run", "first"), "first");
    // Started through the link, the script still has to find the project that it belongs to, not
    // the folder of the link.
    EXPECT_TRUE(QFile::link(folder.filePath("first/run"), folder.filePath("play")));
    EXPECT_EQ(run("play", "first"), "first") << "through a link";

    // The copy takes along the build folder of the first project. If it went on using what was
    // built there, it would say "first" instead of "copy".
    EXPECT_EQ(QProcess::execute("cp", {"-r", folder.filePath("first"), folder.filePath("copy")}), 0);
    tell("copy");
    EXPECT_EQ(run("copy/run", "copy"), "copy");
    EXPECT_TRUE(QDir(folder.path()).rename("first", "moved"));
    tell("moved");
    EXPECT_EQ(run("moved/run", "moved"), "moved");
}

TEST_F(RunTest, AShellSetUpForOtherWorkBuildsAsWell) {
    QDir(folder.path()).mkpath("other/tools");
    // A cmake that always fails, put at the front of PATH below.
    write("other/tools/cmake", "#!/bin/sh\nexit 1\n");
    environment.insert("PATH", folder.filePath("other/tools:") + environment.value("PATH"));
    // With CDPATH set, a plain "cd tools" in a script would go to other/tools and also print where
    // it went.
    environment.insert("CDPATH", folder.filePath("other"));
    // As a compiler this fails at each call.
    environment.insert("CXX", "/bin/false");
    environment.insert("UID", "0"); // a shell can't forget it
    EXPECT_EQ(run("first/run", "first"), "first");
}

TEST_F(RunTest, AfterAStartWithSudoItSaysHowToGoOn) {
    constexpr uint nobody = 65534;
    // The files go to another user, as if the project were theirs. Only root may do that, so for
    // others the test is skipped.
    if (QProcess::execute("chown", {"-R", QString::number(nobody), folder.path()}) != 0)
        GTEST_SKIP() << "Only root can give files away";
    // This start runs as root and leaves files in the build folder that belong to root.
    EXPECT_EQ(run("first/run", "first"), "first");
    const auto runAsUser = [&] {
        QProcess shell;
        shell.setProcessEnvironment(environment);
        // This runs in the child before the script starts. The group has to change first, since
        // after setuid the right to do so is gone. Status 9 can't be taken for the 1 that is
        // expected below.
        shell.setChildProcessModifier([] {
            if (setgid(nobody) != 0 || setuid(nobody) != 0) _exit(9);
        });
        shell.start(folder.filePath("first/run"), QStringList());
        EXPECT_TRUE(shell.waitForFinished(60'000));
        return std::pair(shell.exitCode(), QString(shell.readAllStandardError()));
    };
    const auto [status, advice] = runAsUser();
    EXPECT_EQ(status, 1);
    // Only what follows sudo is kept, as the test already runs as root.
    const auto command = QRegularExpression("sudo (chown .*)").match(advice);
    ASSERT_TRUE(command.hasMatch()) << advice.toStdString();
    // The advice is carried out word for word, and the same user's next start has to succeed.
    ASSERT_EQ(QProcess::execute("sh", {"-c", command.captured(1)}), 0);
    EXPECT_EQ(runAsUser().first, 0);
}

TEST_F(RunTest, WithoutADesktopNothingIsStarted) {
    // Any of these could point to a desktop, so all have to go.
    for (const char* name : {"QT_QPA_PLATFORM", "DISPLAY", "WAYLAND_DISPLAY"})
        environment.remove(name);
    EXPECT_EQ(run("first/run", "first", 1), QString());
    // One of them is enough. Nothing needs to answer at this display, because the app is only a
    // shell script.
    environment.insert("DISPLAY", ":0");
    EXPECT_EQ(run("first/run", "first"), "first");
}
