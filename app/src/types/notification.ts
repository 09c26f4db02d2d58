export interface AppNotification {
  /** Fixed for an event that may be announced again, so that it never stands twice. */
  id: string
  type: string
  /** Shown as they stand. */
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
  /** Of the latest announcement. */
  createdAt: string
  metadata: Record<string, unknown>
  /** In milliseconds; of one that came from another device. */
  _syncedAt?: number
}

export type NewNotification = Omit<
  AppNotification,
  'id' | 'read' | 'readAt' | 'archived' | 'archivedAt' | 'createdAt' | 'metadata' | '_syncedAt'
> & {
  id?: string
  /** Set where people hear only of what they have just done: it is kept, and never waits for them. */
  read?: boolean
  metadata?: Record<string, unknown>
}
