#pragma once

#include "backend/api/call.h"

namespace backend {

/// The catalogue of these tabs, with what this player has bought of it.
void ListProducts(Call& call, std::initializer_list<std::string_view> tabs);
void Buy(Call& call);
void CountDiamonds(Call& call);

} // namespace backend
