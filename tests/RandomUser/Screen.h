#pragma once

#include <QPointer>
#include <QQuickItem>
#include <QRandomGenerator>

#include <optional>

//! Something that takes a tap, and where a finger reaches it.
struct Target {
    QPointer<QQuickItem> item;
    QPointF point;
    QString name; //!< the same for the same control at each visit
};

//! What can be tapped in a window.
class Screen {
public:
    explicit Screen(QRandomGenerator& random) : m_random(random) {}

    //! Any of it; what was chosen seldom is the more likely, so that the far pages are reached too.
    std::optional<Target> choose(QQuickWindow& window);
    bool takesTaps(QQuickWindow& window);
    //! What takes a touch in the middle.
    static QString topmost(QQuickWindow& window);
    //! How many different controls were chosen.
    qsizetype variety() const { return m_chosen.size(); }

private:
    std::optional<QPointF> reach(QQuickItem* item);

    QRandomGenerator& m_random;
    QHash<QString, int> m_chosen;
};
