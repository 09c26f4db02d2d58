import type { DBSchema } from 'idb'
import { createDatabase } from '@/shared/services/database'
import { storageNames } from '@/shared/services/storageNames'
import type { AppNotification } from '@/types'

interface NotificationSchema extends DBSchema {
  notifications: { key: string; value: AppNotification }
}

export const notificationDb = createDatabase<NotificationSchema>(
  storageNames.databases.notifications,
  1,
  (database) => void database.createObjectStore('notifications', { keyPath: 'id' }),
  ['notifications'],
)
