/*
 * Holds the inputs of the friend and report tests as properties that QML can write, next to the
 * two clients that the tests call. The properties have no change signal, so QML isn't told when
 * C++ code alters one.
 */
#pragma once

#include "Core/Records/Model/Friend.h"
#include "UI/Developer/ApiHarness.h"

class FriendApi;
class UserReportsApi;

//! Tries the calls of the friends and reports API against the server.
class FriendApiTester : public ApiHarness {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int targetUserId MEMBER targetUserId)
    Q_PROPERTY(qint64 requestId MEMBER requestId)
    Q_PROPERTY(QString searchQuery MEMBER searchQuery)
    Q_PROPERTY(QString friendsUsernameFilter MEMBER friendsUsernameFilter)
    Q_PROPERTY(int reportReasonCode MEMBER reportReasonCode)
    Q_PROPERTY(QString reportDescription MEMBER reportDescription)

public:
    using ApiHarness::ApiHarness;

    // Sent as it stands, so set a real user before running a test that names one.
    int targetUserId = -1;
    qint64 requestId = 0;
    QString searchQuery = QStringLiteral("ali");
    QString friendsUsernameFilter;
    int reportReasonCode = 1; //!< a byte
    QString reportDescription = QStringLiteral("test report");

protected:
    void onCreated() override;

private:
    void addLists();
    void addActions();
    // Defined in the .cpp file, so it can be used only there.
    template <class Page, class RowText>
    static void showPage(const QString& label, const Page& page, RowText rowText);

    // Both clients are null until onCreated finds a VelkManager. This one may be the app's own,
    // hence the shared ownership.
    std::shared_ptr<FriendApi> _friendApi;
    std::shared_ptr<UserReportsApi> _reportsApi;
};
