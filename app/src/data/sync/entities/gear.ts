import type { EntityDefinition } from '../entityRegistry'
import { validateHouseMerge, validateRentalHouse } from '../validators/rentalHouses'

export default [
  { type: 'gearSets', stateKey: 'gearSets', shape: 'list' },
  { type: 'gearUsageEvents', stateKey: 'gearUsageEvents', shape: 'list' },
  { type: 'damageReports', stateKey: 'damageReports', shape: 'list', sensitive: true },
  { type: 'rentalTransactions', stateKey: 'rentalTransactions', shape: 'list' },
  {
    type: 'userRentalHouses',
    stateKey: 'userRentalHouses',
    shape: 'list',
    sensitive: true,
    validator: validateRentalHouse,
  },
  {
    type: 'rentalHouseMergeMap',
    stateKey: 'rentalHouseMergeMap',
    shape: 'list',
    validator: validateHouseMerge,
  },
] satisfies EntityDefinition[]
