#pragma once

#include <QString>

#include <any>
#include <functional>
#include <memory>

namespace host {

//! Settings records that ship with the app, found by their resource name. There is one instance of each:
//! changes to it last until the process ends and are never stored. Any thread may ask.
class SettingsAssets {
public:
    //! Makes an asset known. `load` runs when it is first asked for; a later call under the same name
    //! replaces it.
    template <typename T>
    static void add(const QString& name, std::function<std::shared_ptr<T>()> load) {
        addAny(name, [load = std::move(load)] { return std::any(load()); });
    }

    //! The asset, or null if there is none of this name and type.
    template <typename T>
    static std::shared_ptr<T> find(const QString& name) {
        const std::any asset = findAny(name);
        const auto* found = std::any_cast<std::shared_ptr<T>>(&asset);
        return found ? *found : nullptr;
    }

    static void remove(const QString& name);

private:
    static void addAny(const QString& name, std::function<std::any()> load);
    static std::any findAny(const QString& name);
};

} // namespace host
