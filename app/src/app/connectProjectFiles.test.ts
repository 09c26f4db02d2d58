/*
 * Runs the file sender against an in-memory bucket: one picture goes up, the bucket is emptied as
 * if the server had been put back, and the picture has to go up again.
 */
import { IDBFactory } from 'fake-indexeddb'
import { expect, it, vi } from 'vitest'
import { addRecord } from '@/core/records'
import { projects } from '@/data/records/projects'
import { syncDb } from '@/data/sync/syncDb'
import { createSyncNotes, putBackAt } from '@/data/sync/syncNotes'
import { eventBus } from '@/shared/services/eventBus'
import { writePrivateFile } from '@/shared/services/privateFiles'
import { inMemoryStorage } from '../../test/privateFileSystem'
import { connectProjectFiles } from './connectProjectFiles'

it('sends the pictures of projects again that a server lacks since it was put back to an older copy', async () => {
  vi.stubGlobal('indexedDB', new IDBFactory())
  // `onLine` is absent here; `sendAll` stops only when it is exactly `false`.
  vi.stubGlobal('navigator', { storage: inMemoryStorage() })
  vi.stubGlobal('window', new EventTarget())
  await writePrivateFile('images/quay.webp', new Blob(['quay']))
  addRecord(projects, { id: 'p', name: 'Kaltes Ufer', notes: '{OPFS}:images/quay.webp' } as never)

  const cloud = new Set<string>()
  const bucket = {
    list: async (folder: string) => ({
      data: [...cloud]
        .filter((name) => name.startsWith(folder))
        .map((name) => ({ name: name.split('/').at(-1) })),
      error: null,
    }),
    upload: async (name: string) => {
      cloud.add(name)
      return { error: null }
    },
  }
  const client = {
    storage: { from: () => bucket },
    from: () => ({ insert: async () => ({ error: null }) }),
    rpc: () => ({ throwOnError: async () => ({ data: [] }) }),
  }
  const files = connectProjectFiles(client as never, 'me', () => true)
  const stop = files.lead()
  // Sending starts two seconds after it is planned, on real timers, hence the long wait.
  const isSent = () => vi.waitFor(() => expect([...cloud]).toEqual(['p/images/quay.webp']), 10_000)
  await isSent()

  cloud.clear()
  // Has to come before the event: `followCloud` sees the changed mark and forgets what was sent;
  // without it the picture would still count as sent.
  await createSyncNotes(syncDb).write(putBackAt, 1)
  eventBus.publish('sync:put-back')
  await isSent()
  stop()
  files.stop()
})
