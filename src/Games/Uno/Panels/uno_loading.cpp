/*
 * Has the factory start on the deck before the base class goes on loading.
 */
#include "Games/Uno/Panels/uno_loading.h"

#include "Games/Uno/Cards/uno_factory.h"
#include "Games/Uno/uno_manager.h"

void uno_loading::onLoaded() {
    uno_manager::head->factory->StartWithMore4User();
    TurnLoading::onLoaded();
}
