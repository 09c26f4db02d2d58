export interface AppNotification {
  /** An event that may be announced again always has the same id, so that it never stands twice. */
  id: string
  type: string
  /** Title and message are shown as they stand here. */
  title: string
  message: string
  projectId?: string
  projectName?: string
  senderUid?: string
  senderName?: string
  read: boolean
  /** ISO 8601, as all times here. */
  readAt?: string
  archived: boolean
  archivedAt?: string
  /** The time at which the notification was announced last. */
  createdAt: string
  metadata: Record<string, unknown>
  /** The time at which the notification came from another device, in milliseconds. */
  _syncedAt?: number
}

export type NewNotification = Omit<
  AppNotification,
  'id' | 'read' | 'readAt' | 'archived' | 'archivedAt' | 'createdAt' | 'metadata' | '_syncedAt'
> & {
  id?: string
  /** True for news of what people have just done themselves: it is kept, but doesn't count as unread. */
  read?: boolean
  metadata?: Record<string, unknown>
}
