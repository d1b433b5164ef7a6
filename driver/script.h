#pragma once

#include "driver/driver.h"

#include <iosfwd>

namespace driver {

/// What the lines of a script may be, beside the driver's commands.
constexpr std::string_view ScriptHelp = R"(quit                           ends the script
= TEXT                         what the last answer must be
~ TEXT                         what it must contain
! COMMAND                      must be refused
# TEXT                         a remark)";

/// Does the lines of a script, and answers each command. False after the first that could not be done.
bool RunScript(Driver& driver, std::istream& script, std::ostream& answers);

} // namespace driver
