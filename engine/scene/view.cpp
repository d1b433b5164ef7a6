#include "engine/scene/view.h"

#include "engine/app/world.h"
#include "engine/base/log.h"

namespace engine {
namespace {

struct StandIns {
    Object shelf;
};

} // namespace

Object& MakeStandIn()
{
    return Object::Create("(missing view)", &Service<StandIns>().shelf);
}

void ReportUnbound(const std::type_info& type)
{
    LogError("a View<{}> is used that was never bound: is it in VIEWS, and are the BaseViews?", TypeName(type));
}

std::string ViewBinder::ObjectName(std::string_view memberName)
{
    std::string name(memberName);
    // `startGame` becomes "StartGame"; the name must not be empty.
    name.front() = static_cast<char>(std::toupper(name.front()));
    return name;
}

void ViewBinder::ReportMissing(const std::string& name, const std::type_info& type) const
{
    LogError("{}: the layout has no {} named \"{}\"", scope.Path(), TypeName(type), name);
}

} // namespace engine
