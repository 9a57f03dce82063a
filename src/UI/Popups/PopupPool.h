#pragma once

#include "Host/Scene/Ref.h"
#include "UI/Popups/PopupBase.h"

#include <deque>
#include <functional>
#include <vector>

class QQmlComponent;

//! What all pools share, whatever kind of popup they keep.
class PopupPoolBase {
public:
    //! Instances handed out.
    int ActiveCount() const { return int(activePopups.size()); }
    bool IsValid() const { return isValid; }
    //! Ignored unless the popup was handed out by this pool.
    void Return(PopupBase* popup);
    void ReturnAll();
    void Clear();
    //! Makes one of the instances that shall exist before they are needed; false when there are enough.
    bool MakeAhead();

protected:
    //! `find` gives an object's popup of the pool's kind.
    using Finder = std::function<PopupBase*(host::SceneObject*)>;
    PopupPoolBase(QString kind, Finder find, QQmlComponent* blueprint, host::SceneObject* container,
                  int initialSize, int maxSize);
    PopupBase* take();

private:
    PopupBase* make();

    QString kind;
    Finder find;
    QPointer<QQmlComponent> blueprint;
    host::Ref<host::SceneObject> container;
    std::deque<host::Ref<PopupBase>> availablePool;
    std::vector<host::Ref<PopupBase>> activePopups;
    int initialSize, maxSize;
    int createdCount = 0;
    bool isValid;
};

//! Instances of one popup template, used again and again. `maxSize` bounds the idle ones only.
template <class Popup>
class PopupPool : public PopupPoolBase {
public:
    PopupPool(QQmlComponent* blueprint, host::SceneObject* container, int initialSize = 2, int maxSize = 10)
        : PopupPoolBase(
              Popup::staticMetaObject.className(),
              [](host::SceneObject* object) { return object->component<Popup>(); }, blueprint, container,
              initialSize, maxSize) {}

    //! An active instance; null, with an error in the log, when there is no template or container.
    Popup* Get() { return static_cast<Popup*>(take()); }
};
