/*
 * Opens the database on the device, with one store for the notifications and one for the marks of
 * changes still to be sent.
 */
import type { DBSchema } from 'idb'
import { createDatabase } from '@/shared/services/database'
import { storageNames } from '@/shared/services/storageNames'
import type { AppNotification } from '@/types'

interface NotificationSchema extends DBSchema {
  notifications: { key: string; value: AppNotification }
  /** The last change that the cloud has not confirmed yet, by the ids of notifications. */
  unsent: { key: string; value: string }
}

const stores = ['notifications', 'unsent'] as const

export const notificationDb = createDatabase<NotificationSchema>(
  storageNames.databases.notifications,
  2,
  (database) => {
    // An upgrade may find stores of an earlier version, and creating one that exists throws.
    if (!database.objectStoreNames.contains('notifications'))
      database.createObjectStore('notifications', { keyPath: 'id' })
    if (!database.objectStoreNames.contains('unsent')) database.createObjectStore('unsent')
  },
  stores,
)
