#pragma once

#include "DevTools/ChatStorage/IChatStorageService.h"
#include "Host/Scene/SceneComponent.h"

#include <functional>
#include <map>

//! Owns the open store of the chat sample, and changes from one kind to the other.
class ChatStorageManager : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString activeType READ activeTypeName NOTIFY changed)

public:
    using IChatStorageService = chatsample::IChatStorageService;
    using StorageType = chatsample::StorageType;

    explicit ChatStorageManager(QObject* parent = nullptr);

    //! Null, with an error in the log, while none is open.
    IChatStorageService* Storage() const;
    StorageType ActiveType() const { return activeStorageType; }
    QString activeTypeName() const { return chatsample::nameOf(activeStorageType); }

    //! Closes the active store and opens a new one.
    void InitService(StorageType type);
    //! Goes on with another kind. Each keeps its own data.
    void SwitchStorage(StorageType newType);
    //! The same for a page, by the number of the kind. What goes wrong is logged.
    Q_INVOKABLE void choose(int type);
    //! Copies chats to a store of another kind. Messages keep their ids, but for those whose id belongs to
    //! another message there: these get new ones. What is there already is not copied again.
    void MigrateData(StorageType from, StorageType to, const QStringList& chatIds);

    StorageType activeStorageType = StorageType::SQLite; //!< before its creation: the first one to open

signals:
    void changed();

protected:
    void onCreated() override;
    void onPause(bool paused) override;
    void onDestroyed() override;

private:
    std::shared_ptr<IChatStorageService> activeService;
    std::map<StorageType, std::function<std::shared_ptr<IChatStorageService>()>> factories;
};
