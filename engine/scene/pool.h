#pragma once

#include "engine/scene/template.h"

#include <deque>

namespace engine {

class Pool;

/// A copy from a pool, for as long as this borrower has it: empty once it went back, even if it is out again.
class Loan {
public:
    Loan() = default;

    Object* Get() const { return turn && *turn == myTurn ? copy.Get() : nullptr; }
    Object* operator->() const { return Get(); }
    Object& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }

    /// Does nothing if it is empty.
    void GiveBack() const;

private:
    friend class Pool;

    Ref<Object> copy;
    std::shared_ptr<const uint64_t> turn;
    uint64_t myTurn = 0;
};

enum class WhenFull {
    Refuse,
    Recycle, ///< Takes the copy back that has been out the longest.
};

/// How many copies of one template a pool keeps.
struct Stocking {
    int size = 1;                                ///< Made in advance.
    int limit = std::numeric_limits<int>::max(); ///< It grows on demand until it is full at this many.
    WhenFull whenFull = WhenFull::Refuse;
};

/// Keeps inactive copies of templates as the children of its object. Those that are out die with it too.
class Pool : public Component {
public:
    /// A template that is stocked already keeps its copies.
    void Stock(std::shared_ptr<const Template> source, Stocking stocking = {});

    /// An active copy, posed as in its template but for `worldPosition`; none if the template is not stocked.
    Loan Spawn(std::string_view templateName, std::optional<Vec2> worldPosition = {}, Object* parent = nullptr);

    /// Gives a copy back to whichever pool it came from, and stops its tweens. One that is not out is left alone.
    static void Despawn(Object& copy);
    void DespawnAll();

    bool Stocks(std::string_view templateName) const { return shelves.contains(templateName); }
    int CountOut(std::string_view templateName) const;

private:
    struct Slip;

    struct Shelf {
        std::shared_ptr<const Template> source;
        Stocking stocking;
        std::deque<Ref<Slip>> idle;
        std::deque<Ref<Slip>> out; ///< The one that has been out the longest first.
    };

    void OnDestroyed() override;
    void AddCopy(Shelf& shelf);
    static void ForgetDestroyed(Shelf& shelf);

    std::map<std::string, Shelf, std::less<>> shelves;
};

} // namespace engine
