#pragma once

#include "Host/Scene/SceneComponent.h"
#include "Host/Tasks/Detach.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApi/ApiV2ErrorParser.h"

#include <QCoro/QCoroTask>

#include <QMetaProperty>
#include <QPointer>

//! Base of the developers' tools that make single calls of the web API and write their answers to the log.
//! Each test is a command without arguments; HarnessPage.qml offers them, and the properties of the tool as
//! settings.
class ApiHarness : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("each area has its own")
    Q_PROPERTY(QStringList captions READ captions NOTIFY ready)
    Q_PROPERTY(QStringList settings READ settings CONSTANT)

public:
    using SceneComponent::SceneComponent;

    QStringList settings() const {
        QStringList names;
        for (int i = staticMetaObject.propertyCount(); i < metaObject()->propertyCount(); ++i)
            names.append(QString::fromLatin1(metaObject()->property(i).name()));
        return names;
    }
    Q_INVOKABLE QString setting(const QString& name) const {
        return property(name.toLatin1().constData()).toString();
    }
    //! False for a text that is no value of this setting.
    Q_INVOKABLE bool change(const QString& name, const QString& value) {
        return setProperty(name.toLatin1().constData(), value);
    }

    QStringList captions() const {
        QStringList list;
        for (const Test& test : m_tests)
            list.append(test.caption);
        return list;
    }
    Q_INVOKABLE void run(int index) {
        if (index >= 0 && index < m_tests.size()) host::detach(guarded(m_tests[index]), m_tests[index].name);
    }

signals:
    void ready();

protected:
    struct Test {
        QString caption, name;
        std::function<QCoro::Task<>()> call;
    };
    //! `name` stands in the log when the test itself breaks.
    void addTest(const QString& caption, const QString& name, std::function<QCoro::Task<>()> call) {
        m_tests.append({caption, name, std::move(call)});
    }
    //! What the log says of a failed call. It outlives the tool.
    using FailureText = std::function<QString(const QString& label, const ApiOutcome& result)>;
    FailureText failureText() const { return m_failureText; }
    void setFailureText(FailureText describe) { m_failureText = std::move(describe); }
    using UserText = QString (*)(const ApiOutcome&);
    //! For the usual line about a failed call: what it begins with, and what a user would read.
    void setFeature(const QString& name, UserText userText = nullptr) {
        m_failureText = usualFailureText(name, userText);
    }

    template <class T, class Show>
    QCoro::Task<> make(QCoro::Task<ApiResult<T>> call, QString label, Show show) {
        const FailureText describe = m_failureText; // its page may be closed before the answer
        const auto result = co_await std::move(call);
        if (result.IsSuccess())
            show(result);
        else
            VelkLog::Warning(describe(label, result));
    }

    // Values as the log shows them: nothing for what is absent
    static QString text(bool value) { return value ? QStringLiteral("True") : QStringLiteral("False"); }
    static QString text(const QString& value) { return value; }
    template <class Number,
              class = std::enable_if_t<std::is_integral_v<Number> && !std::is_same_v<Number, bool>>>
    static QString text(Number value) {
        return QString::number(value);
    }
    template <class T>
    static QString text(const std::optional<T>& value) {
        return value ? text(*value) : QString();
    }

private:
    static FailureText usualFailureText(const QString& feature, UserText userText) {
        return [=](const QString& label, const ApiOutcome& result) {
            return QStringLiteral("[%1] %2 failed: kind=%3, http=%4, errorId=%5, title=%6%7, error=%8")
                .arg(feature, label, nameOf(result.ErrorKind()), text(result.HttpStatus()),
                     text(AreaErrorParser::GetErrorId(result)), AreaErrorParser::GetErrorTitle(result),
                     userText ? QStringLiteral(", fa=") + userText(result) : QString(), result.Error());
        };
    }
    static QCoro::Task<> guarded(Test test) {
        try {
            co_await test.call();
        } catch (const std::exception& error) {
            VelkLog::Error(test.name + QStringLiteral(" failed: ") + QString::fromUtf8(error.what()));
        }
    }

    QList<Test> m_tests;
    FailureText m_failureText = usualFailureText({}, nullptr);
};
