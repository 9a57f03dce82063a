// Asks a server's web API: by default for user, wallet and shop rows, after logging in as a device.

#include "DevTools/ApiHarness/AccountReport.h"
#include "DevTools/ApiHarness/SocialApiTester.h"
#include "Host/Files/AppFolders.h"
#include "Host/Tasks/Detach.h"
#include "Network/Api/WebApiClient/DeviceIdentity.h"
#include "Network/NetworkConfig/NetworkConfigAsset.h"
#include "Storage/FileManager.h"

#include <QCommandLineParser>
#include <QGuiApplication>
#include <QTemporaryDir>
#include <QTextStream>

using namespace Qt::StringLiterals;

namespace {

using Action = QCoro::Task<> (SocialApiTester::*)();
const std::pair<QString, Action> actions[] = {
    {u"conversations"_s, &SocialApiTester::TestGetConversations},
    {u"create"_s, &SocialApiTester::TestCreateConversation},
    {u"messages"_s, &SocialApiTester::TestGetMessages},
    {u"send"_s, &SocialApiTester::TestSendMessage},
    {u"edit"_s, &SocialApiTester::TestEditMessage},
    {u"delete"_s, &SocialApiTester::TestDeleteMessage},
    {u"read"_s, &SocialApiTester::TestReadConversation},
    {u"members"_s, &SocialApiTester::TestGetConversationMembers},
};

void print(const QString& line) { QTextStream(stdout) << line << Qt::endl; }

QCoro::Task<> ask(const QCommandLineParser& options) {
    const auto files = std::make_shared<FileManager>(host::persistentFolder(), &DeviceIdentity::GetOrCreate);
    const ApiContext app = ApiContext::standalone(NetworkConfigAsset::Shipped(), files);
    AccountReport account(app, print);
    bool works = co_await account.show();
    for (const int every = options.value(u"every"_s).toInt(); every > 0;) {
        co_await host::delay(std::chrono::seconds(every));
        works = co_await account.show();
    }

    SocialApiTester tester(app, print);
    tester.conversationID = options.value(u"conversation"_s).toLongLong();
    tester.messageID = options.value(u"message"_s).toLongLong();
    tester.memberID = options.value(u"member"_s).toInt();
    for (const QString& wanted : options.positionalArguments()) {
        if (!works) break;
        for (const auto& [name, action] : actions)
            if (name == wanted) co_await (tester.*action)();
    }
    QCoreApplication::exit(works ? 0 : 1);
}

} // namespace

int main(int argc, char** argv) {
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM")) qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication application(argc, argv);

    QStringList names;
    for (const auto& [name, action] : actions)
        names.append(name);
    QCommandLineParser options;
    options.addHelpOption();
    options.addOptions({
        {u"server"_s, u"Server to ask; the local platform without it."_s, u"URL"_s},
        {u"data"_s, u"Folder that keeps device and tokens; a new device each time without it."_s, u"DIR"_s},
        {u"every"_s, u"Asks again after so many seconds, for good."_s, u"SECONDS"_s},
        {u"conversation"_s, u"Conversation that the actions work on."_s, u"ID"_s},
        {u"message"_s, u"Message to edit or delete."_s, u"ID"_s},
        {u"member"_s, u"User to make a conversation with; the platform's first bot without it."_s, u"ID"_s,
         u"101"_s},
    });
    options.addPositionalArgument(u"action"_s, u"Then does each of: "_s + names.join(u", "_s),
                                  u"[action...]"_s);
    options.process(application);
    for (const QString& name : options.positionalArguments())
        if (!names.contains(name)) options.showHelp(2);

    const QTemporaryDir temporary;
    host::setDataRoot(options.isSet(u"data"_s) ? options.value(u"data"_s) : temporary.path());
    if (options.isSet(u"server"_s)) qputenv("VELK_SERVER", options.value(u"server"_s).toUtf8());
    host::detach([&options] { return ask(options); });
    return QGuiApplication::exec();
}
