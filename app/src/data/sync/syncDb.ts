import { openSyncDatabase } from './syncDatabase'

/** The queues of this device, for everything that waits to be sent. */
export const syncDb = openSyncDatabase()
