import type { AppNotification, EntityRecord } from '@/types'

/** Whoever loses it may only read a shared project by now, or no longer sees its budget. */
export type LostRight = 'read-only' | 'no-budget'

/** Every event, with what it carries. A feature declares its own beside its code, as records declare their lists. */
export interface AppEvents {
  'SYNC.COMPLETED': { at: number }
  'COLLAB.ACCESS_REVOKING': {
    projectId: string
    projectName?: string | undefined
    /** What the person keeps of it. */
    copyId?: string | undefined
  }
  'COLLAB.ACCESS_REVOKED': {
    projectId: string
    projectName?: string | undefined
    /** The project that holds what this person had not sent. */
    copyId?: string | undefined
    result?: unknown
    error?: string
  }
  /** Somebody has lost a right in a project. A copy of their own holds what they had not sent. */
  'COLLAB.EDITS_SET_ASIDE': {
    projectId: string
    projectName: string
    copyId: string
    loss: LostRight
  }
  /** Somebody was invited, or an invitation was answered or withdrawn. */
  'collab:invites-changed': undefined
  /** Somebody wants to connect, or has answered. */
  'collab:connections-changed': undefined
  /** Somebody rings these numbers, or writes to these addresses. */
  'contacts:reached': readonly string[]
  /** The server has put something into the bell, or has changed it there: a row of its table. */
  'notifications:told': Readonly<Record<string, unknown>>
  'sync:outbox-overflow': { count?: number }
  'sync:persistence-degraded': { reason: string }
  'sync:storage-upload-complete': { clientToken: string; resolvedUrl: string }
  'sync:side-effects-drain': undefined
  'sync:side-effects-queued': undefined
  /** Work that was tried in vain, or a file that the server refuses. */
  'sync:side-effect-set-aside': {
    kind: string
    reason: string
    /** The server's word for the reason, where it has one. */
    code?: string | undefined
    payload: unknown
    isRefused: boolean
    /** What somebody wrote to others, where that can't reach them any more. */
    text?: string
  }
  'sync:requested': undefined
  /** The server lacks what it once had of a shared project: it was put back to an older copy. */
  'sync:put-back': undefined
  /** Somebody waits in this window for what only the one that syncs can do. */
  'sync:lead-needed': undefined
  'sync:conflict-backup-created': { type: string; id: string; timestamp: string; hasBase: boolean }
  /** Something of an edit was left out, because its record had been closed on another device. */
  'sync:edit-came-late': undefined
  /** Another device may have told something. */
  'notifications:due': undefined
  /** Other devices of this person have told something. */
  'notifications:received': { notifications: readonly AppNotification[] }
  'sync:deadletter-added': { id?: string }
  'sync:deadletter-changed': undefined
  'sync:deadletter-open': undefined
  /** With an id only the questions about that record open. */
  'sync:questions-open': { entityId?: string | undefined }
  'encryption:unlock': undefined
  'gobd:invoices-resurrected': { invoices: EntityRecord[] }
  'gobd:cashbook-resurrected': { entries: EntityRecord[] }
  'pickup:appointments-resurrected': {
    resurrected: { projectId: string; providerId: string; appointment: object }[]
  }
  'ownedGear:legacyPurged': { count: number; ids: string[] }
  privacy_consent_changed: unknown
  'factory-reset:open': undefined
  /** Asks somebody whose session has ended to sign in again. */
  'account:sign-in-again': undefined
  'pwa-install:open': undefined
  /** A newer version is there; `accept` switches to it and loads the page anew. */
  'sw:update-available': { accept?: () => void }
  /** A page that something outside the pages leads to, such as a toast. */
  'page:open': { to: string }
  'quick-search:open': undefined
  'project:export-pdf': undefined
  'gear-list:fold': { isFolded: boolean }
}

/**
 * Tells whoever cares that something happened, over the events of the window: a failing subscriber does not keep
 * the others from hearing. What a service itself holds is followed with its own `subscribe`.
 */
export const eventBus = {
  publish<K extends keyof AppEvents>(
    name: K,
    ...detail: AppEvents[K] extends undefined ? [] : [AppEvents[K]]
  ): void {
    if (typeof window !== 'undefined') window.dispatchEvent(new CustomEvent(name, { detail: detail[0] }))
  },
  subscribe<K extends keyof AppEvents>(name: K, listener: (detail: AppEvents[K]) => void): () => void {
    if (typeof window === 'undefined') return () => {}
    const handle = (event: Event) => listener((event as CustomEvent<AppEvents[K]>).detail)
    window.addEventListener(name, handle)
    return () => window.removeEventListener(name, handle)
  },
}
