"""The maps that stages are played on. Each module draws one, and dresses it as the places that share it."""

from . import (
    bench_park,
    blossom_walk,
    boulevard,
    car_park,
    cave,
    folk_village,
    forest,
    mall,
    mountain,
    palace,
    portals,
    riverside,
    shrine,
    subway,
    void,
)

# For each map its places by map code, as in tables/MapInfoData.csv.
MAPS = {
    "MapGyeongbokgung": palace.PLACES,
    "MapSubway": subway.PLACES,
    "MapHangangRiver": riverside.PLACES,
    "MapDosandaero": boulevard.PLACES,
    "MapMountain": mountain.PLACES,
    "MapCave": cave.PLACES,
    "MapDimensionalWorld": void.PLACES,
    "MapFaireForest": forest.PLACES,
    "MapPortal": portals.PLACES,
    "MapTemple": shrine.PLACES,
    "MapUnderShoppingMall": mall.PLACES,
    "MapHanRiverBenchPark": bench_park.PLACES,
    "MapNightParking": car_park.PLACES,
    "MapFolkVillage": folk_village.PLACES,
    "MapCherryBlossom": blossom_walk.PLACES,
}
