/*
 * Builds and destroys the table singleton, and wraps the Assets service as a TableFiles function.
 * That function holds a reference, so it must not outlive the service.
 */
#include "game/data/tables/table_manager.h"

#include "engine/asset/assets.h"

namespace game {

TableManager::TableManager() = default;
TableManager::~TableManager() = default;

TableFiles TableManager::MountedFiles()
{
    return [&assets = Service<Assets>()](const std::string& file) { return assets.Bytes(file); };
}

} // namespace game
