/*
 * Builds a mailto link and opens it through the device's links, and logs how a mail ended when it
 * was not delivered.
 */
#include "Lobby/Support/Developer/PanelHelpAndSupport.h"

#include "Core/Device/AppDevice.h"
#include "Lobby/Support/Contact/ContactAddresses.h"
#include "Logging/VelkLog.h"

using namespace Qt::StringLiterals;

void PanelHelpAndSupport::AskQuestion() {
    SendMail(ContactAddresses::HelpEmail, u"sadsadsad"_s, u"dasdasdsadsad"_s);
}

void PanelHelpAndSupport::SendMail(const QString& email, const QString& subject, const QString& body) {
    // One arg() call fills all three places at once, so a "%20" within the subject is not taken
    // for a place to fill.
    appDevice().links->open(u"mailto:%1?subject=%2&body=%3"_s.arg(email, subject, body));
}

QString PanelHelpAndSupport::MyEscapeURL(const QString& url) {
    return QString::fromLatin1(QUrl::toPercentEncoding(url));
}

void PanelHelpAndSupport::MailDeliveryComplete(const MailDelivery& delivery) {
    if (delivery.failed)
        VelkLog::Error(u"Error sending email."_s);
    else if (delivery.cancelled)
        VelkLog::Error(u"Sending of email cancelled."_s);
}
