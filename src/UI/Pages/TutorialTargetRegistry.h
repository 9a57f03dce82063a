#pragma once

#include <QHash>
#include <QQuickItem>

//! What a guided tutorial may point out or ask the user to tap, by target id. Screens mark their elements
//! with the two attached types below; only marked elements that are on the screen count.
class TutorialTargetRegistry {
public:
    //! In the order in which they were marked.
    static QList<QQuickItem*> GetHighlightTargets(const QString& id);
    static QList<QQuickItem*> GetClickTargets(const QString& id);
    //! Forgets all marks; an element counts again when it gets another.
    static void Clear();

private:
    friend class TutorialTarget;
    friend class TutorialHighlightTarget;
    friend class TutorialClickTarget;
    using Targets = QHash<QString, QList<QQuickItem*>>;
    static QList<QQuickItem*> shown(const Targets& targets, const QString& id);

    static Targets highlightTargets, clickTargets;
};

//! What both marks have in common.
class TutorialTarget : public QObject {
    Q_OBJECT
    QML_ANONYMOUS
    //! Several elements may bear the same; empty takes the mark away.
    Q_PROPERTY(QString targetID READ targetID WRITE setTargetID NOTIFY targetIDChanged)

public:
    ~TutorialTarget() override { leave(); }
    QString targetID() const { return m_id; }
    void setTargetID(const QString& id);

signals:
    void targetIDChanged();

protected:
    TutorialTarget(QObject* element, TutorialTargetRegistry::Targets& targets)
        : QObject(element), m_element(qobject_cast<QQuickItem*>(element)), m_targets(targets) {}

private:
    void leave();

    QQuickItem* const m_element; // only compared once it is being destroyed
    TutorialTargetRegistry::Targets& m_targets;
    QString m_id;
};

//! `TutorialHighlightTarget.targetID: "wallet"` lets tutorials light an element up.
class TutorialHighlightTarget : public TutorialTarget {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("attached to items")
    QML_ATTACHED(TutorialHighlightTarget)

public:
    explicit TutorialHighlightTarget(QObject* element)
        : TutorialTarget(element, TutorialTargetRegistry::highlightTargets) {}
    static TutorialHighlightTarget* qmlAttachedProperties(QObject* element) {
        return new TutorialHighlightTarget(element);
    }
};

//! `TutorialClickTarget.targetID: "wallet"` lets tutorials wait until the user taps an element.
class TutorialClickTarget : public TutorialTarget {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("attached to items")
    QML_ATTACHED(TutorialClickTarget)

public:
    explicit TutorialClickTarget(QObject* element)
        : TutorialTarget(element, TutorialTargetRegistry::clickTargets) {}
    static TutorialClickTarget* qmlAttachedProperties(QObject* element) {
        return new TutorialClickTarget(element);
    }
};
