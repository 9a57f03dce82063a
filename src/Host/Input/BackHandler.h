#pragma once

#include "Host/Input/Input.h"

#include <QQmlParserStatus>
#include <QtQml/qqmlregistration.h>

namespace host {

//! Takes the back key while it is enabled. For QML; C++ uses Input::addBackHandler.
class BackHandler : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
    QML_ELEMENT
    Q_PROPERTY(bool enabled MEMBER m_enabled NOTIFY enabledChanged)
    //! Lower ones are asked first. Counts as it is at creation.
    Q_PROPERTY(int order MEMBER m_order)

public:
    using QObject::QObject;

signals:
    void back();
    void enabledChanged();

protected:
    void classBegin() override {}
    void componentComplete() override {
        if (Input* input = Input::instance())
            input->addBackHandler(m_order, this, [this] {
                // What it closes often disables it
                const bool isTaken = m_enabled;
                if (isTaken) emit back();
                return isTaken;
            });
    }

private:
    bool m_enabled = true;
    int m_order = 0;
};

} // namespace host
