#pragma once

#include <QList>
#include <QObject>
#include <QString>
#include <QUrl>

//! What a game or an area of pages brings into the app. Each tells of itself in its Feature.cpp, which goes
//! into every program that links the feature:
//!
//!     static const Feature hokm = Feature("Velk.Hokm").scene("Hokm", "HokmScene.qml");
//!
//! Files are named as they lie in the feature's own folder.
class Feature {
public:
    //! Where a part of the base scene lies; later ones lie above earlier ones.
    enum Place {
        Services,    //!< lives as long as the app, and works during games too
        Panels,      //!< the lobby's panels, see LobbyPanel
        AbovePanels, //!< belongs to the lobby, above all of its panels
        AboveScenes  //!< above the games too; only popups cover it
    };
    struct Part {
        Place place;
        int order; //!< within the place
        QUrl file;
    };
    struct Scene {
        QString name;
        QUrl file;
    };
    //! A page of the developer menu.
    struct DeveloperScreen {
        QString title, detail, icon;
        QUrl file;
        bool isFull;
    };

    //! `module` is the feature's QML module.
    explicit Feature(const QString& module)
        : m_folder("qrc:/qt/qml/" + QString(module).replace('.', '/') + '/') {}

    //! A game's table, by the game's name in the catalogue.
    Feature& scene(const QString& name, const QString& file);
    //! A part of the base scene that is there from the start.
    Feature& part(Place place, const QString& file, int order = 0);
    //! Fills a place in the main menu: the tabs "leaderboard", "social", "shop" and "support", and
    //! "conversations" in the social one; the pages "rewards" and "inbox" over it, and in the first of them
    //! "rewards.channels" and "rewards.invite"; "events" on top of the games.
    Feature& menuTab(const QString& tab, const QString& file);
    //! Registered in `src/DevTools`, or by a Feature.cpp in the area's folder `Developer`.
    //! Full screens have no header: the back key leaves them.
    Feature& developerScreen(const QString& title, const QString& detail, const QString& icon,
                             const QString& file, bool isFull = false);

    static const QList<Scene>& scenes();
    //! Of one place, in their order.
    static QList<Part> parts(Place place);
    //! Empty while nobody fills the tab.
    static QUrl menuTab(const QString& tab);
    //! By title.
    static QList<DeveloperScreen> developerScreens();

private:
    QUrl url(const QString& file) const { return m_folder + file; }

    QString m_folder;
};
