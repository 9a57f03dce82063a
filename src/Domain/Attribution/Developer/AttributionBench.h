#pragma once

#include "Domain/Attribution/AttributionRecords.h"
#include "Host/Scene/SceneComponent.h"

//! The hub as developers see it: what its providers do, what waits, and where an event would go.
class AttributionBench : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString state READ state NOTIFY changed)
    Q_PROPERTY(QString queue READ queue NOTIFY changed)
    //! Each with `name`, `state` and `detail`.
    Q_PROPERTY(QVariantList providers READ providers NOTIFY changed)
    //! Each with `name` and `granted`; `known` is false while nobody has decided.
    Q_PROPERTY(QVariantList purposes READ purposes NOTIFY changed)
    Q_PROPERTY(QString answer READ answer NOTIFY answered)
    Q_PROPERTY(QString recent READ recent NOTIFY changed)

public:
    using SceneComponent::SceneComponent;

    QString state() const { return nameOf(m_status.State); }
    QString queue() const;
    QVariantList providers() const;
    QVariantList purposes() const;
    QString answer() const { return m_answer; }
    QString recent() const { return m_recent; }

    Q_INVOKABLE void setGranted(int purpose, bool granted);
    Q_INVOKABLE void track(const QString& eventName);
    //! Where an event of this name goes, without one.
    Q_INVOKABLE void route(const QString& eventName);
    Q_INVOKABLE void retry(const QString& provider);

signals:
    void changed();
    void answered();

protected:
    void onShown() override;

private:
    void say(const QString& text);
    QCoro::Task<> refresh();

    AttributionStatusSnapshot m_status;
    QString m_answer, m_recent;
};
