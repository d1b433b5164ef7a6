#pragma once

#include <concepts>
#include <memory>

namespace engine {

/// Something whose end others must be able to notice after it is gone.
class Mortal {
public:
    Mortal() = default;
    Mortal(const Mortal&) = delete;
    Mortal& operator=(const Mortal&) = delete;

    bool IsAlive() const { return *alive; }

protected:
    ~Mortal() { MarkDead(); }
    void MarkDead() { *alive = false; }

private:
    template <class T>
    friend class Ref;

    std::shared_ptr<bool> alive = std::make_shared<bool>(true);
};

/// The way to keep an object or component across frames: it reads as empty once its target was destroyed.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T& target) : Ref(&target) {}
    Ref(T* target) : target(target), alive(target ? static_cast<const Mortal*>(target)->alive : nullptr) {}

    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : target(other.Get()), alive(other.alive)
    {}

    T* Get() const { return alive && *alive ? target : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }

    /// True only if it had a target; a reference that was never set is merely empty.
    bool WasDestroyed() const { return alive && !*alive; }

private:
    template <class U>
    friend class Ref;

    T* target = nullptr;
    std::shared_ptr<const bool> alive;
};

} // namespace engine
