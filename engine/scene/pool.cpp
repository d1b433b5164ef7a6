/*
 * Lends out copies of templates again and again instead of making and destroying one for each use.
 * `Stock` fills the shelf of a template with inactive copies; `Spawn` moves one from the idle
 * queue to the out queue, restores its pose and activates it, and `Despawn` takes it the other
 * way. A slip on each copy leads back to its pool and shelf, so `Despawn` needs only the object.
 * Slip and loans share a turn counter, and raising it on return empties the loans of that turn.
 */
#include "engine/scene/pool.h"

#include "engine/widget/rect.h"

namespace engine {

COMPONENT(Pool);

/// Tells of a copy where it belongs and how it was made.
struct Pool::Slip : Component {
    Ref<Pool> pool;
    Shelf* shelf;
    Vec2 position; ///< Of a widget: from its anchor.
    float rotation;
    Vec2 scale;
    float opacity;
    bool isOut = false;
    std::shared_ptr<uint64_t> turn = std::make_shared<uint64_t>();
};

void Loan::GiveBack() const
{
    if (Object* object = Get())
        Pool::Despawn(*object);
}

void Pool::Stock(std::shared_ptr<const Template> source, Stocking stocking)
{
    Shelf& shelf = shelves[source->Name()];
    shelf.source = std::move(source);
    shelf.stocking = stocking;
    ForgetDestroyed(shelf);
    for (auto count = std::ssize(shelf.idle) + std::ssize(shelf.out); count < stocking.size; ++count)
        AddCopy(shelf);
}

void Pool::AddCopy(Shelf& shelf)
{
    Object& copy = shelf.source->Instantiate(&Owner(), false);
    Slip& slip = copy.Add<Slip>();
    slip.pool = this;
    // The pointer stays good because a `std::map` does not move its entries when others are added.
    slip.shelf = &shelf;
    const Rect* rect = copy.Get<Rect>();
    slip.position = rect ? rect->Placed().at : copy.position;
    slip.rotation = copy.rotation;
    slip.scale = copy.scale;
    slip.opacity = copy.opacity;
    shelf.idle.push_back(slip);
}

Loan Pool::Spawn(std::string_view templateName, std::optional<Vec2> worldPosition, Object* parent)
{
    const auto found = shelves.find(templateName);
    if (found == shelves.end())
        return {};
    Shelf& shelf = found->second;

    ForgetDestroyed(shelf);
    if (shelf.idle.empty() && std::ssize(shelf.out) < shelf.stocking.limit)
        AddCopy(shelf);
    // The copy taken back lands in the empty idle queue and is lent out again below. Its hooks may
    // have destroyed it meanwhile, hence the second check.
    if (shelf.idle.empty() && shelf.stocking.whenFull == WhenFull::Recycle && !shelf.out.empty())
        Despawn(shelf.out.front()->Owner());
    if (shelf.idle.empty() || !shelf.idle.front())
        return {};

    Slip& slip = *shelf.idle.front();
    shelf.idle.pop_front();
    shelf.out.push_back(slip);
    slip.isOut = true;

    Object& copy = slip.Owner();
    copy.SetParent(parent ? parent : &Owner());
    if (Rect* rect = copy.Get<Rect>()) {
        rect->MoveTo(slip.position);
        if (worldPosition)
            rect->LayOutNow(); // Or its first laying out would take it away from there.
    } else {
        copy.position = slip.position;
    }
    copy.rotation = slip.rotation;
    copy.scale = slip.scale;
    copy.opacity = slip.opacity;
    if (worldPosition)
        copy.SetWorldPosition(*worldPosition);

    // Filled in before the activation, whose hooks may give the copy back at once: with the turn
    // at 4 the loan notes 4, the return makes it 5, and the caller gets an empty loan.
    Loan loan;
    loan.copy = copy;
    loan.turn = slip.turn;
    loan.myTurn = *slip.turn;
    copy.SetActive(true);
    return loan;
}

void Pool::Despawn(Object& copy)
{
    const Ref<Slip> slip = copy.Get<Slip>();
    // Cleared first, so that a hook that despawns the same copy again ends here.
    if (!slip || !std::exchange(slip->isOut, false))
        return;
    ++*slip->turn;
    if (slip->pool)
        std::erase(slip->shelf->out, slip);

    // Its hooks may destroy it or the pool, and must not be handed this very copy by a spawn.
    copy.SetActive(false);
    StopTweens(copy);
    if (!slip || !slip->pool)
        return copy.Destroy();
    if (copy.Parent() != &slip->pool->Owner())
        copy.SetParent(&slip->pool->Owner());
    slip->shelf->idle.push_back(slip);
}

void Pool::DespawnAll()
{
    for (auto& [name, shelf] : shelves)
        for (const Ref<Slip>& slip : std::deque(shelf.out))
            if (slip)
                Despawn(slip->Owner());
}

int Pool::CountOut(std::string_view templateName) const
{
    const auto found = shelves.find(templateName);
    return found == shelves.end() ? 0 : std::ranges::count_if(found->second.out, &Ref<Slip>::Get);
}

void Pool::OnDestroyed()
{
    DespawnAll();
}

/// A copy that is out dies with the parent it was lent to.
void Pool::ForgetDestroyed(Shelf& shelf)
{
    std::erase(shelf.idle, Ref<Slip>());
    std::erase(shelf.out, Ref<Slip>());
}

} // namespace engine
