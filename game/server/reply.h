#pragma once

#include "engine/widget/text.h"
#include "game/game.h"

namespace game {

/// How the player is told of a failure.
enum class Reaction {
    None,
    Toast,
    Box,
    // After a box with one of these, the game ends on OK, or by itself a while later.
    Restart,
    Quit,
    NoNetwork, ///< A restart, whose box the title doesn't show.
    Update,    ///< The server takes this version of the game no more.
};

/// Why a request has failed. The player has been told by the time the caller sees it.
struct NetworkError {
    int statusCode = 0;      ///< Of HTTP, 408 if no reply came, or 0 beside a code of the server.
    std::string statusECode; ///< The server's code, if it gave one.
    Text errorMessage;
    Reaction reaction = Reaction::None;

    bool EndsGame() const { return reaction >= Reaction::Restart; }
};

/// What came of a request: its value, or an error. `if (const auto mail = co_await api.LoadPost()) Show(mail->data);`
template <class T = std::monostate>
class Reply {
public:
    Reply(T value = {}) : held(std::move(value)) {}
    Reply(NetworkError error) : held(std::move(error)) {}

    explicit operator bool() const { return std::holds_alternative<T>(held); }
    T& operator*() { return std::get<T>(held); }
    const T& operator*() const { return std::get<T>(held); }
    T* operator->() { return &**this; }
    const T* operator->() const { return &**this; }

    const NetworkError& Error() const { return std::get<NetworkError>(held); }
    bool FailedWith(std::string_view serverCode) const { return !*this && Error().statusECode == serverCode; }

    /// Without the value.
    Reply<> Outcome() const { return *this ? Reply<>() : Reply<>(Error()); }

private:
    std::variant<T, NetworkError> held;
};

} // namespace game
