#pragma once

#include <QUrl>

//! Whether tokens and other secrets may be sent there: with TLS anywhere, without it only to this machine and
//! to private addresses.
bool mayCarrySecrets(const QUrl& url);
