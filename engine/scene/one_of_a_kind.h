#pragma once

namespace engine {

/// For a component of which a World needs only one. A copy too many is destroyed with its object, and none of its
/// hooks runs.
class OneOfAKind {
public:
    /// Asked once, just before `OnCreated`. False if the place is taken.
    virtual bool TakeItsPlace() = 0;

protected:
    ~OneOfAKind() = default;
};

} // namespace engine
