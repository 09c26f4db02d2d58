export { ConflictDialog } from './ConflictDialog'
export { DeadletterDialog } from './DeadletterDialog'
export { ForeignDataDialog } from './ForeignDataDialog'
export { UnclaimedDataDialog } from './UnclaimedDataDialog'
