import { getOwnerUid } from '@/data/auth'
import { isDownloaded } from '../records'

/**
 * Whether the server can give numbers now. They count in the account of whoever owns the records, and what they begin with
 * may still be on its way to this device.
 */
export const canAskForNumbers = (): boolean => !!getOwnerUid() && isDownloaded() && navigator.onLine
