import { useEffect } from 'react'
import { useStore } from 'zustand'
import { createStore } from 'zustand/vanilla'
import { useCurrentUid } from '@/data/auth'
import type { EmailQueueEntry } from '@/data/mail'
import { listEmails } from '@/data/mail/services/emailQueue'
import { reportWarn } from '@/shared/services/logger'
import { openBroadcastChannel } from '@/shared/services/openBroadcastChannel'
import { storageNames } from '@/shared/services/storageNames'

/** What waits on this device; null until it was read. */
const store = createStore<{ entries: readonly EmailQueueEntry[] | null }>(() => ({ entries: null }))

export async function readWaitingMails(): Promise<void> {
  try {
    store.setState({ entries: await listEmails() })
  } catch (error) {
    reportWarn({ message: 'The waiting mails could not be read', error, source: 'mailStore' })
  }
}

let channel: BroadcastChannel | null | undefined

/** Other windows show the same mails, and one of them may send them. */
export function announceMails(): void {
  void readWaitingMails()
  if (channel === undefined) channel = openBroadcastChannel(storageNames.mailLock)
  channel?.postMessage('changed')
}

function follow(): () => void {
  const heard = openBroadcastChannel(storageNames.mailLock)
  const read = () => void readWaitingMails()
  heard?.addEventListener('message', read)
  read()
  return () => heard?.close()
}

const none: readonly EmailQueueEntry[] = []

/** Mails of the signed-in person that have not left yet, the oldest first. */
export function useWaitingMails(): readonly EmailQueueEntry[] {
  const uid = useCurrentUid()
  const entries = useStore(store, (state) => state.entries)
  useEffect(follow, [])
  return entries?.filter((entry) => entry.uid === uid) ?? none
}

/** The newest one about this invoice, quote or rental, while it waits or after it failed. */
export const useWaitingMail = (documentId: string): EmailQueueEntry | undefined =>
  useWaitingMails().findLast((entry) => entry.documentId === documentId)
