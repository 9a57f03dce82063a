/*
 * Keeps what features register about themselves in lists that live as long as the process, and
 * hands it out again by kind. The registering methods add to these lists and return the feature,
 * so that calls can be chained; the static queries read them. Parts and developer screens are
 * sorted on each query, while scenes keep the order of registration.
 */
#include "Core/App/Feature.h"

#include <QHash>

#include <algorithm>

// Features register before main(), in any order: the lists are made on first use
static QList<Feature::Scene>& allScenes() {
    static QList<Feature::Scene> scenes;
    return scenes;
}
static QList<Feature::Part>& allParts() {
    static QList<Feature::Part> parts;
    return parts;
}
static QList<Feature::DeveloperScreen>& allDeveloperScreens() {
    static QList<Feature::DeveloperScreen> screens;
    return screens;
}

Feature& Feature::scene(const QString& name, const QString& file) {
    allScenes().append({name, url(file)});
    return *this;
}

Feature& Feature::part(Place place, const QString& file, int order) {
    allParts().append({place, order, url(file)});
    return *this;
}

Feature& Feature::developerScreen(const QString& title, const QString& detail, const QString& icon,
                                  const QString& file, bool isFull) {
    allDeveloperScreens().append({title, detail, icon, url(file), isFull});
    return *this;
}

static QHash<QString, QUrl>& menuTabs() {
    static QHash<QString, QUrl> tabs;
    return tabs;
}

Feature& Feature::menuTab(const QString& tab, const QString& file) {
    // A second file for the same tab replaces the first, so the feature that registers last wins.
    menuTabs().insert(tab, url(file));
    return *this;
}

QUrl Feature::menuTab(const QString& tab) { return menuTabs().value(tab); }

const QList<Feature::Scene>& Feature::scenes() { return allScenes(); }

QList<Feature::Part> Feature::parts(Place place) {
    QList<Part> found;
    std::copy_if(allParts().begin(), allParts().end(), std::back_inserter(found),
                 [place](const Part& part) { return part.place == place; });
    // The order in which programs are linked must not show
    std::sort(found.begin(), found.end(), [](const Part& a, const Part& b) {
        // Where the order is equal, the file's URL decides: 0 with a.qml comes before 0 with
        // b.qml, and both come before 1.
        return std::pair(a.order, a.file) < std::pair(b.order, b.file);
    });
    return found;
}

QList<Feature::DeveloperScreen> Feature::developerScreens() {
    // Sorts a copy, so the shared list stays as registered.
    QList<DeveloperScreen> screens = allDeveloperScreens();
    std::sort(screens.begin(), screens.end(), [](const auto& a, const auto& b) { return a.title < b.title; });
    return screens;
}
