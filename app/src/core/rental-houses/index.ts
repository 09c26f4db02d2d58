export {
  addRentalHouse,
  deleteRentalHouse,
  findHouseUses,
  keepRentalHouse,
  starRentalHouse,
  tidyRentalHouses,
  updateRentalHouse,
} from './houseStore'
export { useRentalHouses } from './useRentalHouses'
