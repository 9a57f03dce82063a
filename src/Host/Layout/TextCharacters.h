/*
 * Hands the text functions to QML as static methods of a singleton without state of its own. The
 * methods hide the functions of the same names, so each call needs its `host::`: without it the
 * method would call itself.
 */
#pragma once

#include "Host/Layout/TextTools.h"

#include <QObject>
#include <QtQml/qqmlregistration.h>

namespace host {

//! The text functions that QML needs.
class TextCharacters : public QObject {
    Q_OBJECT
    QML_NAMED_ELEMENT(TextTools)
    QML_SINGLETON

public:
    using QObject::QObject;
    Q_INVOKABLE static int characterCount(const QString& text) { return int(host::characterCount(text)); }
    Q_INVOKABLE static int characterEnd(const QString& text, int count) {
        return int(host::characterEnd(text, count));
    }
    Q_INVOKABLE static QString cutText(const QString& text, int length) {
        return host::cutText(text, length);
    }
    Q_INVOKABLE static QString rightToLeft(const QString& text) { return host::rightToLeft(text); }
};

} // namespace host
