#include "engine/widget/follower.h"

#include "engine/app/world.h"
#include "engine/draw/camera.h"
#include "engine/scene/template.h"

namespace engine {

COMPONENT(Follower);

struct Follower::Crowd {
    Crowd()
    {
        // Asking for the cameras first puts their work before ours; else followers would trail by a frame.
        Camera::All();
        World::Current().RunAt(Phase::Cameras, [this] { followers.ForEach([](Follower& one) { one.CatchUp(); }); });
    }

    Roster<Follower> followers;
};

void Follower::Follow(Object* newTarget)
{
    target = newTarget;
    CatchUp();
}

void Follower::OnActivated()
{
    Service<Crowd>().followers.Add(*this, seat);
}

void Follower::OnDeactivated()
{
    Service<Crowd>().followers.Remove(seat);
}

void Follower::CatchUp()
{
    if (const Camera* camera = target ? Camera::Main() : nullptr)
        Owner().SetWorldPosition(camera->WorldToCanvas(target->DrawnTransform().origin + worldOffset));
}

} // namespace engine
