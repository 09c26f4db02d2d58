export {
  addRentalHouse,
  deleteRentalHouse,
  findHouseUses,
  importRentalHouses,
  keepRentalHouse,
  noteLateDays,
  starRentalHouse,
  tidyRentalHouses,
  updateRentalHouse,
} from './houseStore'
export {
  type CatalogueLook,
  changeCatalogueLook,
  getSelfHouse,
  hiddenItemsOf,
  type ShareTarget,
  useSelfHouse,
  useShareTargets,
} from './selfHouse'
export { reachOfHouse, useHouseContact } from './useHouseContact'
export { useRentalHouses } from './useRentalHouses'
export { useSharedCatalogues } from './useSharedCatalogues'
export { useSharedGear } from './useSharedGear'
