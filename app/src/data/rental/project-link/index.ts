export {
  collectOwnedGearAssignments,
  collectTemporaryOwnedGearAssignments,
  createOwnedGearMatcher,
  type OwnedGearAssignment,
  type TemporaryOwnedGearAssignment,
} from './gearAssignments'
export { linkedPrices } from './linkedPrices'
export {
  buildLinkedSubrentalFromProject,
  followsProject,
  hasPaper,
  type LinkedGearEntry,
  linkedChargeOf,
  linkedHandoverOf,
  linkedPeriodOf,
  linkedRenterOf,
  linkedSubrentalId,
  notesForRenter,
  ownStockKey,
  syncLinkedSubrentalItems,
  withContactDiscount,
} from './linkedSubrental'
