#pragma once

#include "Host/Scene/Ref.h"
#include "Host/Scene/Scenes.h"

#include <QCoro/QCoroTask>

//! What scene changes tell the voice rooms, so that talking goes on from a room to its table, and no longer.
class VoiceSceneHooks {
public:
    virtual ~VoiceSceneHooks() = default;
    virtual void PrepareForGameSceneLoad() = 0;
    virtual void NotifyGameSceneActivated() = 0;
    //! The table is gone, and with it the reason to talk.
    virtual void NotifyGameSceneLeft() = 0;
};

//! Loads a game's scene on top of the lobby and brings the lobby back afterwards.
//! Scenes are found by name in the host's registry, so a name from the server can name nothing else.
class SceneManage {
public:
    //! Over several frames; hides the lobby's UI root. The base scene's name leaves the game instead.
    QCoro::Task<> loadSceneAsync(QString SceneName, host::LoadMode sceneMode = host::LoadMode::Additive);
    //! At once; leaves the lobby's UI root as it is.
    void loadScene(const QString& SceneName, host::LoadMode sceneMode = host::LoadMode::Additive);
    //! Back to the lobby and its main menu. Without a game scene nothing happens.
    void UnloadLastScene();

    host::Ref<host::SceneObject> UIRootObject; //!< root of the lobby's UI
    host::Ref<host::SceneObject> mainCam;
    QString SocialNetworkSceneName = "Social Network";

private:
    void enterGame(const QString& SceneName, bool hideUi);
};
