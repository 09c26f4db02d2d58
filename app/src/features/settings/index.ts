export { UnlockDialog } from './encryption/UnlockDialog'
