#pragma once

#include <QQuickItem>

namespace host {

//! Where a scroll view stands, attached to a Flickable or list view: `ScrollPosition.value`.
class ScrollPosition : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("attached to flickables")
    QML_ATTACHED(ScrollPosition)
    //! 1 at the top, 0 at the bottom; 1 when there is nothing to scroll.
    Q_PROPERTY(qreal value READ value WRITE setValue NOTIFY valueChanged)
    //! Units a second, positive towards the bottom.
    Q_PROPERTY(qreal velocity READ velocity NOTIFY valueChanged)

public:
    explicit ScrollPosition(QQuickItem* flickable);
    static ScrollPosition* of(QQuickItem* flickable);
    static ScrollPosition* qmlAttachedProperties(QObject* object);

    qreal value() const;
    void setValue(qreal value);
    qreal velocity() const;
    //! Ends a flick where it is.
    Q_INVOKABLE void stop();

signals:
    void valueChanged();
    void dragBegan();
    void dragEnded();

private slots:
    void onDraggingChanged();

private:
    qreal number(const char* property) const { return m_flickable->property(property).toReal(); }
    qreal range() const;

    QQuickItem* const m_flickable;
};

} // namespace host
