#pragma once

#include "driver/driver.h"

#include <iosfwd>

namespace driver {

/// Does the commands of a script, one a line, and answers each. False after the first that could not be done.
/// A line that starts with "#" is a remark; with "=", what the last answer must be; with "~", what it must contain;
/// and with "!", a command that must be refused.
bool RunScript(Driver& driver, std::istream& script, std::ostream& answers);

} // namespace driver
