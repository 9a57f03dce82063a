/*
 * Chooses the providers that an event goes to and notes why others were left out. Resolve sorts
 * the candidates into a Resolution, gathers the enabled routes that match the event's name, and
 * lets these select providers by priority; the defaults count only when no route matches. A
 * Resolution lives for one call and points into the caller's candidate list, so the router itself
 * keeps nothing but its configuration.
 */
#include "Domain/Attribution/AttributionRouter.h"

#include "Domain/Attribution/AttributionRecords.h"

#include <QHash>

#include <algorithm>
#include <stdexcept>

namespace {

// Provider names meet regardless of case and outer spaces: " Alpha " and "alpha" give one key.
QString keyOf(const QString& name) { return name.trimmed().toCaseFolded(); }

//! One event's way to its providers.
class Resolution {
public:
    explicit Resolution(const QList<AttributionProviderConfig>& candidates) {
        for (const AttributionProviderConfig& candidate : candidates) {
            const QString key = keyOf(candidate.providerName);
            // The first candidate of a name wins, even if it is disabled and a later one is
            // enabled.
            if (key.isEmpty() || m_known.contains(key)) continue;
            m_known.insert(key, &candidate);
            if (candidate.enabled)
                m_enabled.append(&candidate);
            else
                exclude(candidate.providerName.trimmed(), RoutingExclusionReason::Disabled);
        }
    }

    void takeDefaults(const AttributionConfig& config) {
        if (config.defaultToAllEnabledProviders)
            for (const AttributionProviderConfig* provider : m_enabled)
                select(*provider);
        // Names that are unknown or disabled are passed over without a note here; select ignores a
        // provider that the loop above already took.
        for (const QString& name : config.defaultProviderNames)
            if (const auto* provider = m_known.value(keyOf(name)); provider && provider->enabled)
                select(*provider);
    }

    //! Whether it brought a provider that was not selected yet.
    bool apply(const AttributionEventRoute& route) {
        bool added = false;
        for (const QString& written : route.providerNames) {
            const QString name = written.trimmed();
            if (name.isEmpty()) continue;
            const AttributionProviderConfig* provider = m_known.value(keyOf(name));
            if (!provider)
                exclude(name, RoutingExclusionReason::ProviderNotRegistered);
            else if (!provider->enabled)
                exclude(name, RoutingExclusionReason::Disabled);
            else if (select(*provider))
                added = true;
        }
        return added;
    }

    // Higher priority comes first and the name decides between equals, so the result does not
    // depend on the order in which routes selected the providers.
    QStringList selected() {
        std::sort(m_selected.begin(), m_selected.end(), [](const auto* a, const auto* b) {
            if (a->priority != b->priority) return a->priority > b->priority;
            return a->providerName.trimmed() < b->providerName.trimmed();
        });
        QStringList names;
        for (const AttributionProviderConfig* provider : m_selected)
            names.append(provider->providerName.trimmed());
        return names;
    }

    QList<RoutingExclusion> excluded;

private:
    // Comparing addresses is enough, because m_known keeps a single candidate for each name.
    bool select(const AttributionProviderConfig& provider) {
        if (m_selected.contains(&provider)) return false;
        m_selected.append(&provider);
        return true;
    }
    void exclude(const QString& name, RoutingExclusionReason reason) {
        // The constructor has already noted the disabled candidates, and several routes may name
        // the same provider; each pair of name and reason is listed once.
        for (const RoutingExclusion& known : excluded)
            if (known.Reason == reason && known.ProviderName.compare(name, Qt::CaseInsensitive) == 0) return;
        excluded.append({name, reason});
    }

    QHash<QString, const AttributionProviderConfig*> m_known;
    QList<const AttributionProviderConfig*> m_enabled, m_selected;
};

} // namespace

AttributionRouter::AttributionRouter(std::shared_ptr<const AttributionConfig> settings)
    : config(std::move(settings)) {
    // Resolve uses the configuration without a check, so a missing one is refused here.
    if (!config) throw std::invalid_argument("config");
}

RoutingDecision AttributionRouter::Resolve(const QString& eventName,
                                           const QList<AttributionProviderConfig>& candidates) const {
    Resolution resolution(candidates);
    RoutingDecision decision{.EventName = eventName};
    // An event without a name gets no providers, but disabled candidates are still reported.
    if (!eventName.isEmpty()) {
        QList<const AttributionEventRoute*> routes;
        for (const AttributionEventRoute& route : config->eventRoutes)
            if (route.enabled && Matches(route, eventName)) routes.append(&route);
        // Routes of equal priority keep their configured order, which under FirstMatch decides
        // which of them is used.
        std::stable_sort(routes.begin(), routes.end(),
                         [](const auto* a, const auto* b) { return a->priority > b->priority; });
        // Depends on matching alone: if a route matches but its providers are all disabled or
        // unknown, the defaults do not step in.
        decision.UsedDefaultPolicy = routes.isEmpty();
        if (routes.isEmpty()) resolution.takeDefaults(*config);
        for (const AttributionEventRoute* route : routes) {
            // Adds 1 only when the route brought a new provider; a route that names just providers
            // already selected is not counted.
            decision.MatchedRouteCount += resolution.apply(*route);
            if (config->routeMergePolicy == EventRouteMergePolicy::FirstMatch) break;
        }
        decision.SelectedProviders = resolution.selected();
    }
    decision.Excluded = resolution.excluded;
    return decision;
}

bool AttributionRouter::Matches(const AttributionEventRoute& route, const QString& eventName) {
    // Without this an empty prefix would match every event.
    if (route.eventPattern.isEmpty() || eventName.isEmpty()) return false;
    switch (route.matchType) {
    case EventRouteMatchType::Exact:
        return route.eventPattern == eventName;
    case EventRouteMatchType::Prefix:
        return eventName.startsWith(route.eventPattern);
    case EventRouteMatchType::Wildcard:
        return WildcardMatch(route.eventPattern, eventName);
    }
    return false;
}

// Matches without recursion by remembering only the latest star. For "a*c" and "abcc" the star
// first takes nothing, then "b"; "c" fits, but one character is left over, so the star takes "bc"
// and the last "c" ends both texts.
bool AttributionRouter::WildcardMatch(QStringView pattern, QStringView value) {
    qsizetype p = 0, v = 0, resume = -1, mark = 0;
    while (v < value.size()) {
        // A star in the pattern is always the sign, also where the value has one
        if (p < pattern.size() && pattern[p] == u'*') {
            // The star starts out empty; `resume` is the place after it in the pattern and `mark`
            // the end of what it has taken.
            resume = ++p;
            mark = v;
        } else if (p < pattern.size() && (pattern[p] == u'?' || pattern[p] == value[v])) {
            ++p;
            ++v;
        } else if (resume >= 0) {
            // On a mismatch the star takes one more character, and the rest of the pattern is
            // tried again from there.
            v = ++mark;
            p = resume;
        } else {
            return false;
        }
    }
    // Stars left at the end may stand for nothing, so "level*" matches "level"; anything else left
    // over means no match.
    while (p < pattern.size() && pattern[p] == u'*')
        ++p;
    return p == pattern.size();
}
