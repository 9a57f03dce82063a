/*
 * Keeps two tables of marked items by target id. The attached marks enter and remove themselves,
 * and a lookup returns only the items that are visible in a window.
 */
#include "UI/Pages/TutorialTargetRegistry.h"

TutorialTargetRegistry::Targets TutorialTargetRegistry::highlightTargets;
TutorialTargetRegistry::Targets TutorialTargetRegistry::clickTargets;

QList<QQuickItem*> TutorialTargetRegistry::shown(const Targets& targets, const QString& id) {
    QList<QQuickItem*> found = targets.value(id);
    // This filters a copy, so a hidden element keeps its mark and counts again once it is shown.
    found.removeIf([](const QQuickItem* element) { return !element->window() || !element->isVisible(); });
    return found;
}

QList<QQuickItem*> TutorialTargetRegistry::GetHighlightTargets(const QString& id) {
    return shown(highlightTargets, id);
}

QList<QQuickItem*> TutorialTargetRegistry::GetClickTargets(const QString& id) {
    return shown(clickTargets, id);
}

void TutorialTargetRegistry::Clear() {
    highlightTargets.clear();
    clickTargets.clear();
}

void TutorialTarget::setTargetID(const QString& id) {
    if (id == m_id) return;
    // Has to run before m_id changes, because leave() finds the old list by it.
    leave();
    m_id = id;
    if (m_element && !id.isEmpty()) m_targets[id].append(m_element);
    emit targetIDChanged();
}

void TutorialTarget::leave() {
    const auto entry = m_targets.find(m_id);
    if (entry == m_targets.end()) return;
    entry->removeOne(m_element);
    if (entry->isEmpty()) m_targets.erase(entry);
}
