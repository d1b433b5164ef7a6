#pragma once

#include "engine/motion/agent.h"
#include "engine/motion/body.h"
#include "engine/motion/collider.h"

namespace engine {

/// The active colliders, bodies, agents and walk areas of one World, and what happens to them in a frame.
class Motion {
public:
    Motion();

    void EndContactsOf(Collider& collider);

    Roster<Collider> colliders;
    Roster<Body> bodies;
    Roster<Agent> agents;
    std::vector<WalkArea*> walkAreas;
    uint64_t activations = 0;

private:
    struct Contact {
        Collider* first;
        Collider* second;
        std::pair<uint64_t, uint64_t> activations;

        Contact(Collider& a, Collider& b);
        /// False once a hook has switched either side off, even if it is on again.
        bool IsCurrent() const;
    };

    void UpdateContacts();
    static bool MayTouch(const Collider& a, const Collider& b);
    static void Begin(const Contact& contact);
    static void End(Collider& a, Collider& b);
    void KeepAgentsApart();
};

} // namespace engine
