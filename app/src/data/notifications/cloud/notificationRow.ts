/*
 * Translates between a notification in the app and its row in the cloud table. `toRow` checks a
 * notification before it builds the row and withholds the text of private kinds; `fromRow` goes
 * the other way. The app's `id` travels as `local_id`, so a notification keeps its id on whichever
 * device reads it.
 */
import { readDeviceId } from '@/shared/services/deviceId'
import { isRecord, nowIso } from '@/shared/utils/plain'
import type { AppNotification } from '@/types'
import { persistableTypes } from '../notificationConfig'

/** What people write to each other is encrypted wherever it leaves the device. */
const isPrivate = ({ type }: AppNotification) => type === 'chat' || type === 'mention'

/** A row of `user_notifications`. Throws for what would be no notification on another device. */
export function toRow(notification: AppNotification, userId: string) {
  // An empty string counts as missing too.
  const demand = (field: 'id' | 'type' | 'title' | 'message' | 'createdAt') => {
    if (!notification[field])
      throw new Error(`Notification missing required '${field}' field: ${JSON.stringify(notification)}`)
  }
  demand('id')
  demand('type')
  // Checked after `demand('type')`, so a missing type is reported as missing and not as invalid.
  if (!persistableTypes.includes(notification.type)) {
    throw new Error(
      `Invalid notification type '${notification.type}'. Must be one of: ${persistableTypes.join(', ')}`,
    )
  }
  demand('title')
  demand('message')
  demand('createdAt')
  // `|| null` also turns empty strings into null, while `??` keeps a `false` that was set.
  return {
    user_id: userId,
    notification_type: notification.type,
    title: notification.title,
    message: isPrivate(notification) ? '…' : notification.message,
    project_id: notification.projectId || null,
    project_name: notification.projectName || null,
    sender_uid: notification.senderUid || null,
    sender_name: notification.senderName || null,
    read: notification.read ?? false,
    read_at: notification.readAt ?? null,
    archived: notification.archived ?? false,
    archived_at: notification.archivedAt ?? null,
    created_at: notification.createdAt,
    metadata: isPrivate(notification)
      ? { ...notification.metadata, originalMessage: undefined }
      : (notification.metadata ?? {}),
    device_id: readDeviceId(),
    local_id: notification.id,
    updated_at: nowIso(),
  }
}

type Row = ReturnType<typeof toRow>

/**
 * Optional fields that are null in the row are left out altogether, not set to null. `_syncedAt`
 * is the row's `updated_at` in milliseconds; a private message comes back as '…'.
 */
export const fromRow = (row: Row): AppNotification => ({
  id: row.local_id,
  type: row.notification_type,
  title: row.title,
  message: row.message,
  read: row.read,
  archived: row.archived,
  createdAt: row.created_at,
  metadata: isRecord(row.metadata) ? row.metadata : {},
  _syncedAt: Date.parse(row.updated_at),
  ...(row.project_id && { projectId: row.project_id }),
  ...(row.project_name && { projectName: row.project_name }),
  ...(row.sender_uid && { senderUid: row.sender_uid }),
  ...(row.sender_name && { senderName: row.sender_name }),
  ...(row.read_at && { readAt: row.read_at }),
  ...(row.archived_at && { archivedAt: row.archived_at }),
})
