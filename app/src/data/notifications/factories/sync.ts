import { notificationAddHandler } from '@/shared/services/notificationAddHandler'
import { english } from '../words/speech'
import { type SyncTrouble, syncTrouble } from '../words/sync'

/** The same trouble of the same record has one id, and one entry. */
export const notifySyncTrouble = (id: string, event: SyncTrouble, metadata?: Record<string, unknown>) =>
  notificationAddHandler({
    id,
    type: 'sync',
    title: '',
    message: '',
    ...syncTrouble(english, event),
    metadata: { ...metadata, syncTrouble: event },
  })
