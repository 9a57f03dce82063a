#include "Host/Layout/ControlEvents.h"

#include <QMetaProperty>
#include <QQmlEngine>

#include <algorithm>

namespace host {

static QQuickItem* findTextInput(QQuickItem* item) {
    if (item->inherits("QQuickTextInput") || item->inherits("QQuickTextEdit")) return item;
    const auto children = item->childItems();
    for (QQuickItem* child : children)
        if (QQuickItem* found = findTextInput(child)) return found;
    return nullptr;
}

static bool isComplete(const QQuickItem* item) {
    struct Opened : QQuickItem {
        using QQuickItem::isComponentComplete;
    };
    return (item->*(&Opened::isComponentComplete))();
}

//! Connects to a signal of whatever class the source is; does nothing when it has none of that name.
static void connectByName(QObject* source, const char* signal, ControlEvents* events, const char* member) {
    const auto method = [](const QMetaObject* meta, const QByteArray& name) {
        for (int i = meta->methodCount() - 1; i >= 0; --i)
            if (meta->method(i).name() == name && meta->method(i).parameterCount() <= 1)
                return meta->method(i);
        return QMetaMethod();
    };
    const QMetaMethod from = method(source->metaObject(), signal);
    const QMetaMethod to = method(events->metaObject(), member);
    if (from.isValid()) QObject::connect(source, from, events, to);
}

ControlEvents::ControlEvents(QQuickItem* control)
    : QObject(control), m_control(control), m_text(findTextInput(control)), m_source(control) {
    for (const char* name : {"value", "currentIndex", "checked"})
        if (m_property.isEmpty() && control->metaObject()->indexOfProperty(name) >= 0) m_property = name;
    if (m_property.isEmpty() && m_text) {
        m_property = "text";
        m_source = m_text;
    }
    if (!m_property.isEmpty()) {
        const QMetaObject* meta = m_source->metaObject();
        const QMetaMethod notify = meta->property(meta->indexOfProperty(m_property)).notifySignal();
        connectByName(m_source, notify.name(), this, "onValueSignal");
        m_last = value();
    }
    connectByName(control, "clicked", this, "clicked");
    if (!m_text) return;
    connectByName(m_text, "accepted", this, "submitted");
    connectByName(m_text, "editingFinished", this, "editEnded");
    connect(m_text, &QQuickItem::activeFocusChanged, this, [this](bool focused) {
        if (!focused) emit focusLost();
    });
}

ControlEvents* ControlEvents::of(QQuickItem* control) {
    return static_cast<ControlEvents*>(qmlAttachedPropertiesObject<ControlEvents>(control));
}

ControlEvents* ControlEvents::qmlAttachedProperties(QObject* object) {
    auto* control = qobject_cast<QQuickItem*>(object);
    return control ? new ControlEvents(control) : nullptr;
}

QVariant ControlEvents::value() const { return m_source ? m_source->property(m_property) : QVariant(); }

void ControlEvents::setValue(const QVariant& value) {
    if (!m_source) return;
    const int caret = m_source == m_text ? m_text->property("cursorPosition").toInt() : 0;
    m_source->setProperty(m_property, value);
    if (m_source == m_text)
        m_text->setProperty("cursorPosition", std::min(caret, int(m_text->property("length").toInt())));
}

void ControlEvents::setSilently(const QVariant& value) {
    const bool before = std::exchange(m_silent, true);
    setValue(value);
    m_silent = before;
}

void ControlEvents::onValueSignal() {
    const QVariant now = value();
    if (now == m_last) return;
    m_last = now;
    if (!m_silent && isComplete(m_control)) emit changed(now);
}

} // namespace host
