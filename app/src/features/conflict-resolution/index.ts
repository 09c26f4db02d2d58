export { ConflictDialog } from './ConflictDialog'
export { DeadletterDialog } from './DeadletterDialog'
export { ForeignDataDialog } from './ForeignDataDialog'
