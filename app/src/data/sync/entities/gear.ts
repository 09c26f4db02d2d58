import type { EntityDefinition } from '../entityRegistry'

export default [
  { type: 'deviceLibrary', stateKey: 'deviceLibrary', shape: 'main' },
  { type: 'ownedGear', stateKey: 'ownedGear', shape: 'list' },
  { type: 'gearSets', stateKey: 'gearSets', shape: 'list' },
  { type: 'userRentalHouses', stateKey: 'userRentalHouses', shape: 'list' },
] satisfies EntityDefinition[]
