/*
 * Finds the server's files, in the replacements first and then in the packs, and keeps the packs,
 * settings and tables that it has opened for later calls.
 */
#include "backend/api/server_data.h"

#include "game/data/tables/tables.h"

namespace backend {

ServerData::ServerData(std::filesystem::path packs, std::map<std::string, std::string> replacedFiles)
    : folder(std::move(packs)), replacedFiles(std::move(replacedFiles))
{}

// Defined here because the header only declares Tables, and the unique_ptr needs the whole type to
// delete it.
ServerData::~ServerData() = default;

const WireSettings& ServerData::Wire()
{
    if (!wire)
        wire = WireSettings::Read(Bytes("builtin", WireSettings::File));
    return *wire;
}

const Tables& ServerData::ClientTables()
{
    if (!tables) {
        tables = std::make_unique<Tables>();
        tables->LoadOnFirstUse([this](const std::string& file) { return Bytes("table", file); });
    }
    return *tables;
}

std::string_view ServerData::Bytes(const std::string& label, const std::string& file)
{
    // A replacement wins whatever the label, and its pack is not even opened.
    if (const auto replaced = replacedFiles.find(file); replaced != replacedFiles.end())
        return replaced->second;
    const Pack& pack = packs.try_emplace(label, folder / (label + ".tar")).first->second;
    const auto found = pack.files.find(file);
    if (found == pack.files.end())
        throw DataError("{}: the pack \"{}\" has no such file", file, label);
    return found->second;
}

} // namespace backend
