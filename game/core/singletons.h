#pragma once

#include "engine/app/world.h"
#include "engine/base/log.h"
#include "engine/scene/one_of_a_kind.h"
#include "engine/scene/scene.h"
#include "game/game.h"

namespace game {

enum class Lifetime { Run, Scene };

/// The workings of `Manager`, kept out of the template so that they are compiled once and not in every file.
class ManagerBase : public Component, public OneOfAKind {
protected:
    struct Kind {
        const std::type_info& type;
        Lifetime lifetime;
        ManagerBase* (*make)();
        const bool& debugThis;
        size_t index = NewKindIndex();
    };

    explicit ManagerBase(const Kind& kind) : kind(kind) {}

    static ManagerBase* InstanceOf(const Kind& kind);
    static ManagerBase* ExistingOf(const Kind& kind);

private:
    static size_t NewKindIndex();
    static ManagerBase* FindOrMake(const Kind& kind);
    void Hold(std::string_view origin);
    bool TakeItsPlace() final;

    const Kind& kind;
    std::shared_ptr<ManagerBase> presence; ///< Owns nothing; it ends when the manager is freed.
};

/// A manager of which each World has one: the first access finds the copy in the scene, or makes it.
template <class T, Lifetime lifetime>
class Manager : public ManagerBase {
public:
    Manager() : ManagerBase(OwnKind()) {}

    /// Every hook may use it, also while the World ends: no manager is freed before the last `OnDestroyed` has run.
    /// Only a destructor must ask `Existing`.
    static T* Instance() { return static_cast<T*>(InstanceOf(OwnKind())); }

    /// The manager if it has been asked for before and still lives; never makes one.
    static T* Existing() { return static_cast<T*>(ExistingOf(OwnKind())); }

    /// For whoever looks for a manager that comes too early: the log then tells when each copy is found or made.
    static inline bool debugThis = false;

private:
    static const Kind& OwnKind()
    {
        static const Kind own{typeid(T), lifetime, []() -> ManagerBase* { return new T(); }, debugThis};
        return own;
    }
};

/// Lives for the whole run. A second copy removes itself.
template <class T>
using Singletons = Manager<T, Lifetime::Run>;

/// Ends with its scene; the next scene finds or makes its own.
template <class T>
using BelongSingletons = Manager<T, Lifetime::Scene>;

} // namespace game
