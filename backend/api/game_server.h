#pragma once

#include "backend/api/call.h"
#include "backend/services.h"

namespace backend {

/// Answers the posts below "/game/api/": it finds out who asks, runs the handler in one transaction, and wraps what
/// that says in the envelope.
class GameServer {
public:
    GameServer(const ServiceOptions& options, Switches& switches);

    static bool Serves(const Request& request);
    /// With a `refusal`, that is the answer in place of the handler's.
    Response Answer(const Request& request, ServerTime now, const Fault* refusal);

    Database& Storage();
    /// See `Platform::openStorage`.
    std::optional<StorageTrouble> OpenStorage(bool setsAside);
    /// See `Services::ExamineStorage`.
    std::optional<StorageTrouble> ExamineStorage();

    ServerData data;
    Random random;
    std::optional<SavedPlayer> arrival;

private:
    std::filesystem::path databaseFile;
    std::optional<Database> database;
    Switches& switches;
};

} // namespace backend
