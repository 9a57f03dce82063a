/*
 * Puts a game's scene over the lobby and takes it off again, moving the camera along and telling
 * the voice hooks about it. Both loading methods announce the load first and go on to enterGame()
 * only if the scene came up. UnloadLastScene() is the way back, also when the base scene's name is
 * asked for.
 */
#include "Core/App/SceneManage.h"

#include "Core/App/LobbyUi.h"
#include "Host/Frame/FrameLoop.h"

static VoiceSceneHooks* voice() { return host::Scenes::instance()->find<VoiceSceneHooks>(true); }

static void prepareVoice() {
    if (VoiceSceneHooks* hooks = voice()) hooks->PrepareForGameSceneLoad();
}

void SceneManage::enterGame(const QString& SceneName, bool hideUi) {
    auto* scenes = host::Scenes::instance();
    prepareVoice();
    if (hideUi && UIRootObject) UIRootObject->setActive(false);
    for (int i = 0; i < scenes->count(); ++i)
        if (mainCam && scenes->nameAt(i) == SceneName) scenes->moveTo(mainCam, i);
    if (VoiceSceneHooks* hooks = voice()) hooks->NotifyGameSceneActivated();
}

// The name is taken by value: the coroutine still needs it after waiting, when the caller's string
// may be gone.
QCoro::Task<> SceneManage::loadSceneAsync(QString SceneName, host::LoadMode sceneMode) {
    // The base scene never unloads, so there is nothing to load again
    if (SceneName == SocialNetworkSceneName) {
        // Needed here too, since UnloadLastScene() returns early when only one scene is loaded.
        if (UIRootObject) UIRootObject->setActive(true);
        UnloadLastScene();
        co_return;
    }
    prepareVoice();
    const auto load = host::Scenes::instance()->loadAsync(SceneName, sceneMode);
    while (!load->isDone())
        co_await host::FrameLoop::instance()->nextFrame();
    // A table that cannot be set up has left again by now
    if (load->succeeded() && host::Scenes::instance()->root(SceneName)) enterGame(SceneName, true);
}

void SceneManage::loadScene(const QString& SceneName, host::LoadMode sceneMode) {
    if (SceneName == SocialNetworkSceneName) {
        UnloadLastScene();
        return;
    }
    prepareVoice();
    if (host::Scenes::instance()->load(SceneName, sceneMode)) enterGame(SceneName, false);
}

void SceneManage::UnloadLastScene() {
    auto* scenes = host::Scenes::instance();
    if (scenes->count() < 2) return;
    // The camera has to leave the game's scene before that is unloaded, or it would go with it.
    if (mainCam) scenes->moveTo(mainCam, 0);
    scenes->unloadLast();
    if (VoiceSceneHooks* hooks = voice()) hooks->NotifyGameSceneLeft();
    if (scenes->activeName() != SocialNetworkSceneName) return;
    if (UIRootObject) UIRootObject->setActive(true);
    if (auto* panels = scenes->find<LobbyUi>(true)) panels->ShowMainMenu();
}
