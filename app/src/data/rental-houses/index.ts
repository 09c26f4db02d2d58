export { buildCatalogue, type CatalogueSources } from './buildCatalogue'
export type {
  CatalogueCompany,
  CatalogueItem,
  CataloguePayload,
  CataloguePrice,
  CatalogueSet,
} from './catalogue'
export { byRank, findEqualHouses, isOwnHouse, mergeHouses } from './equalHouses'
export { freeUnitsOn } from './freeDays'
export type { PublicGearRequest } from './gearRequest'
export { houseDirectory, isOfDirectory } from './houseDirectory'
export { changeRows, joinShares, keepNameOfHouse, lateKeyOf, projectsOfHouse } from './housesInProjects'
export { createKnownHouses } from './knownHouses'
export { makeHouseResolver } from './mergedHouses'
export { orderHouses } from './orderHouses'
export { type HouseFields, type HouseFile, readHouses } from './readHouses'
export {
  type AddressChoice,
  addressChoiceOf,
  addressChoices,
  buildSelfHouse,
  isSelfHouse,
  type SetsMode,
  selfHouseId,
  setsModeOf,
  setsModes,
} from './selfHouse'
export { buildVirtualSharedSet, readSharedGear, type SharedRegister } from './sharedGear'
export { rentalHouseSimilarity } from './similarity'
export { createUnitsLeft } from './unitsLeft'
