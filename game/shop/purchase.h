#pragma once

#include "engine/routine/task.h"
#include "game/data/owned_list.h"
#include "game/data/wire/shop.h"

// The one way in which a product of the server's catalogues is bought. Passes and buffs are such products too: a screen
// that advertises one leads to the shop, with `ShowPopup(UIType::PopupStore)`.

namespace game {

namespace DBData {
struct PaymentInfo;
}

enum class Catalogue { Main, Package, Event, Honor };

/// The one that lists the products of this category.
Catalogue CatalogueOf(std::string_view category);
/// As they were last loaded.
OwnedList<DBData::Store>& ProductsOf(Catalogue catalogue);
/// Publishes `List::Store` when it is there. After a failure the products stay as they were.
Task<bool> LoadCatalogue(Catalogue catalogue);

/// What comes of a press on the product: it is checked, asked about or paid with a video, bought, granted and saved,
/// and the player is told of the outcome. None if nothing was bought, as during another purchase.
Task<std::optional<DBData::PaymentInfo>> Buying(DBData::Store product);
/// Whether a press on the product would not be refused at once.
bool CanBuy(const DBData::Store& product);
/// The press on a product. What comes of it goes on whatever becomes of the screen.
void BuyProduct(DBData::Store product);

} // namespace game
