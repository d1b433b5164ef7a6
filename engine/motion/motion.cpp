/*
 * Runs the work on bodies, colliders and agents through two callbacks registered with the World.
 * In the movement phase all bodies move first, and then contacts are compared with the new
 * positions. In the agents phase bodies get their drawing offset, agents walk, and crowded agents
 * are pushed apart. Contacts and agents find their candidates with the same sweep over strips. The
 * touching lists on the colliders keep the contacts from step to step, each contact standing in
 * both lists.
 */
#include "engine/motion/motion.h"

#include "engine/app/world.h"

namespace engine {
namespace {

/// The share of their overlap by which two agents move apart in a second.
constexpr float SeparationRate = 6;

/// Neighbours are looked for within strips of the world that are a few figures high. The outermost ones have no end.
constexpr float StripHeight = 2;
constexpr float OutermostStrip = 32;

// Adding OutermostStrip before the cast keeps the value between 0 and 64, so that truncation
// rounds down: y 3 gives 33 and y -1 gives 31.
int StripOf(float y)
{
    return static_cast<int>(OutermostStrip + std::fmin(std::fmax(y / StripHeight, -OutermostStrip), OutermostStrip));
}

/// Visits every two items whose `bounds` overlap, once.
template <class Item>
void ForEachNearPair(std::vector<Item>& items, auto visit)
{
    struct Entry {
        int strip;
        bool isLowest; ///< Of the strips that the item reaches into.
        float left;
        Item* item;
    };
    std::vector<Entry> entries;
    entries.reserve(2 * items.size());
    for (Item& item : items)
        for (int lowest = StripOf(item.bounds.min.y), strip = lowest; strip <= StripOf(item.bounds.max.y); ++strip)
            entries.push_back({strip, strip == lowest, item.bounds.min.x, &item});
    std::ranges::sort(entries, {}, [](const Entry& entry) { return std::pair(entry.strip, entry.left); });

    // Sorted by left edge, a strip's inner loop can stop at the first item beyond a's right edge.
    // Two items that share several strips meet in each, but only in the lowest shared one does
    // either have isLowest: spans 32 to 34 and 33 to 35 are visited in 33 and not again in 34.
    for (auto a = entries.begin(); a != entries.end(); ++a)
        for (auto b = a + 1; b != entries.end() && b->strip == a->strip && b->left <= a->item->bounds.max.x; ++b)
            if ((a->isLowest || b->isLowest) && a->item->bounds.Overlaps(b->item->bounds))
                visit(*a->item, *b->item);
}

} // namespace

Motion::Motion()
{
    World::Current().RunAt(Phase::Movement, [this] {
        bodies.ForEach([](Body& body) { body.Move(); });
        UpdateContacts();
    });
    World::Current().RunAt(Phase::Agents, [this] {
        bodies.ForEach([](Body& body) { body.PlaceBetweenSteps(); });
        agents.ForEach([](Agent& agent) { agent.Walk(); });
        KeepAgentsApart();
    });
}

Motion::Contact::Contact(Collider& a, Collider& b)
    : first(a.activation < b.activation ? &a : &b),
      second(first == &a ? &b : &a),
      activations(first->activation, second->activation)
{}

bool Motion::Contact::IsCurrent() const
{
    return first->IsActive() && second->IsActive() && activations == std::pair(first->activation, second->activation);
}

bool Motion::MayTouch(const Collider& a, const Collider& b)
{
    if (!a.isTrigger && !b.isTrigger)
        return false;
    // An empty tag excludes nothing, so two untagged objects can touch.
    const std::string& tag = a.Owner().tag;
    return &a.Owner() != &b.Owner() && (tag.empty() || tag != b.Owner().tag);
}

void Motion::UpdateContacts()
{
    struct Placed {
        Collider* collider;
        Area area;
        Box bounds;
    };
    std::vector<Placed> placed;
    placed.reserve(colliders.Size());
    // Hooks may change the touching lists, so ended and begun are both collected before the first
    // hook runs.
    std::vector<Contact> ended;
    colliders.ForEach([&](Collider& collider) {
        const Area area = collider.WorldArea();
        placed.push_back({&collider, area, area.Bounds()});
        // Each contact stands in two lists; comparing activations takes it up from the earlier
        // collider only.
        for (Collider* other : collider.touching)
            if (collider.activation < other->activation &&
                !(MayTouch(collider, *other) && area.Overlaps(other->WorldArea())))
                ended.emplace_back(collider, *other);
    });

    std::vector<Contact> begun;
    ForEachNearPair(placed, [&](const Placed& a, const Placed& b) {
        if (MayTouch(*a.collider, *b.collider) && a.area.Overlaps(b.area) &&
            std::ranges::count(a.collider->touching, b.collider) == 0)
            begun.emplace_back(*a.collider, *b.collider);
    });

    for (std::vector<Contact>* contacts : {&ended, &begun}) {
        std::ranges::sort(*contacts, {}, &Contact::activations);
        for (const Contact& contact : *contacts)
            if (contact.IsCurrent())
                contacts == &begun ? Begin(contact) : End(*contact.first, *contact.second);
    }
}

void Motion::Begin(const Contact& contact)
{
    Collider& a = *contact.first;
    Collider& b = *contact.second;
    // The first side may end the contact at once; the second then hears of neither its beginning nor its end.
    a.touching.push_back(&b);
    // Both lists are filled before the first hook, so that a deactivation inside it finds the
    // contact and ends it.
    b.touching.push_back(&a);
    b.unannounced = &a;
    const auto lasts = [&] { return contact.IsCurrent(); };
    a.Owner().TellContactEnter(b, lasts);
    b.unannounced = nullptr;
    b.Owner().TellContactEnter(a, lasts);
}

void Motion::End(Collider& a, Collider& b)
{
    // Erased before the hooks run, so that a hook which deactivates a collider does not end the
    // same contact twice.
    std::erase(a.touching, &b);
    std::erase(b.touching, &a);
    if (a.unannounced != &b)
        a.Owner().TellContactExit(b);
    if (b.unannounced != &a)
        b.Owner().TellContactExit(a);
}

void Motion::EndContactsOf(Collider& collider)
{
    while (!collider.touching.empty())
        End(collider, *collider.touching.front());
}

void Motion::KeepAgentsApart()
{
    struct Placed {
        Agent* agent;
        Vec2 position;
        Box bounds;
        Vec2 push;
    };
    std::vector<Placed> placed;
    placed.reserve(agents.Size());
    agents.ForEach([&](Agent& agent) {
        const Vec2 position = agent.Owner().WorldPosition();
        if (agent.radius > 0 && agent.updatesPosition)
            placed.push_back({&agent, position, Area::Circle(position, agent.radius).Bounds()});
    });

    // Two agents of equal priority each move by overlap times share, so 0.5 closes the overlap
    // wholly and more would overshoot. At a Delta of 0.02 the share is 0.12.
    const float share = std::min(SeparationRate * Time().Delta(), 0.5f);
    ForEachNearPair(placed, [&](Placed& a, Placed& b) {
        const float distance = Distance(a.position, b.position);
        const float overlap = a.agent->radius + b.agent->radius - distance;
        if (overlap <= 0)
            return;
        // Agents on the same spot have no direction between them; a fixed one of length 1 avoids
        // dividing by zero.
        const Vec2 push = (distance > 0 ? (b.position - a.position) / distance : Vec2{0.6f, 0.8f}) * (overlap * share);
        // The higher avoidancePriority gives way: with 10 against 50 only the second moves, and
        // equals both move.
        if (a.agent->avoidancePriority >= b.agent->avoidancePriority)
            a.push -= push;
        if (b.agent->avoidancePriority >= a.agent->avoidancePriority)
            b.push += push;
    });
    for (const Placed& one : placed)
        if (one.push != Vec2{})
            one.agent->Owner().SetWorldPosition(NearestWalkable(one.position + one.push));
}

} // namespace engine
