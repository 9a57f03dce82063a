#pragma once

#include "Host/Frame/FrameLoop.h"
#include "Host/Log/Log.h"
#include "Host/Scene/Scenes.h"
#include "QtPrinters.h"

#include <gtest/gtest.h>

#include <QQmlEngine>
#include <QStringList>

#include <functional>

//! Writes its callbacks into a shared list, as "name:callback", and runs what a test hooks in.
class Probe : public host::SceneComponent {
public:
    Probe(QStringList& calls, QString name, int order = 0)
        : calls(calls), name(std::move(name)), order(order) {}
    int executionOrder() const override { return order; }

    QStringList& calls;
    QString name;
    int order;
    std::function<void(const QString&)> hook;
    bool frames = false;

protected:
    void onCreated() override { tell("created"); }
    void onShown() override { tell("shown"); }
    void onHidden() override { tell("hidden"); }
    void onStarted() override { tell("started"); }
    void onFixedStep() override {
        if (frames) tell("fixed");
    }
    void onFrame() override {
        if (frames) tell("frame");
    }
    void onLateFrame() override {
        if (frames) tell("late");
    }
    void onDestroyed() override { tell("destroyed"); }

private:
    void tell(const QString& call) {
        calls << name + ":" + call;
        if (hook) hook(call);
    }
};

//! A host stepped by hand with one empty base scene.
class HostTest : public testing::Test {
protected:
    HostTest() {
        stage.setSize({1080, 1920});
        engine.addImportPath("qrc:/qt/qml");
        scenes.add("Base", QUrl("qrc:/qt/qml/Velk/Host/Host/Scene/EmptyScene.qml"));
        scenes.add("Game", QUrl("qrc:/qt/qml/Velk/Host/Host/Scene/EmptyScene.qml"));
        EXPECT_TRUE(scenes.load("Base"));
        root = scenes.rootAt(0);
    }
    host::SceneObject* make(QQuickItem* parent, const QString& name = {}) {
        auto* object = new host::SceneObject(parent);
        object->setObjectName(name);
        return object;
    }
    QStringList taken() { return std::exchange(calls, {}); }

    QStringList calls;
    host::FrameLoop loop{host::FrameLoop::Mode::ByHand};
    QQmlEngine engine;
    QQuickItem stage;
    host::Scenes scenes{engine, &stage};
    host::SceneObject* root = nullptr;
};
