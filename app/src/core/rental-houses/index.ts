export {
  addRentalHouse,
  deleteRentalHouse,
  findHouseUses,
  keepRentalHouse,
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
