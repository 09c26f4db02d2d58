export { ConflictDialog } from './ConflictDialog'
export { DeadletterDialog } from './DeadletterDialog'
