#pragma once

#include "engine/record/json.h"

namespace engine {

/// A template file with everything written out that it takes from elsewhere: other templates ("use"), the theme's
/// styles ("style") and values ("$gold"), and numbered copies ("repeat"). Throws a `DataError` if it is not JSON.
Json ExpandTemplate(std::string_view name, std::string_view text);

/// The name of an object in a template file; empty if it has none.
std::string NameOf(const Json& object);

} // namespace engine
