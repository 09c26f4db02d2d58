/*
 * Ties window events to a typed contract: one map gives each event name its payload, and sender
 * and subscriber both take their types from it. Nothing is checked at run time. Dispatch is
 * synchronous and keeps nothing, so a listener hears only what is sent after it was registered.
 */
import type { EntityRecord } from '@/types'

/** Every event that modules send over the window, with what it carries. */
export interface WindowEvents {
  'sync:outbox-overflow': { count?: number }
  'sync:storage-upload-complete': { clientToken: string; resolvedUrl: string }
  'sync:side-effects-drain': undefined
  'sync:requested': undefined
  'sync:conflict-backup-created': { type: string; id: string }
  'sync:deadletter-added': { id?: string }
  'sync:deadletter-changed': undefined
  'sync:deadletter-open': undefined
  'gobd:invoices-resurrected': { invoices: EntityRecord[] }
  'gobd:cashbook-resurrected': { entries: EntityRecord[] }
  'pickup:appointments-resurrected': {
    resurrected: { projectId: string; providerId: string; appointment: object }[]
  }
  'ownedGear:legacyPurged': { count: number; ids: string[] }
  privacy_consent_changed: unknown
  'factory-reset:open': undefined
  'pwa-install:open': undefined
  /** A newer version is there; `accept` switches to it and loads the page anew. */
  'sw:update-available': { accept?: () => void }
  'quick-search:open': undefined
  'project:export-pdf': undefined
  'gear-list:fold': { isFolded: boolean }
}

/**
 * The rest parameter demands a payload where the map has one: 'sync:requested' takes no second
 * argument, 'gear-list:fold' needs its object.
 */
export function sendWindowEvent<K extends keyof WindowEvents>(
  name: K,
  ...detail: WindowEvents[K] extends undefined ? [] : [WindowEvents[K]]
): void {
  if (typeof window !== 'undefined') window.dispatchEvent(new CustomEvent(name, { detail: detail[0] }))
}

export function onWindowEvent<K extends keyof WindowEvents>(
  name: K,
  listener: (detail: WindowEvents[K]) => void,
): () => void {
  if (typeof window === 'undefined') return () => {}
  const handle = (event: Event) => listener((event as CustomEvent<WindowEvents[K]>).detail)
  window.addEventListener(name, handle)
  // Removal works only with the very function that was added, hence `handle` and not `listener`.
  return () => window.removeEventListener(name, handle)
}
