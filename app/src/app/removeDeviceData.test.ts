import { beforeEach, expect, it, vi } from 'vitest'
import { consentMirror } from '@/data/auth'
import { installBackendClient } from '@/data/backendClient'
import { syncEngineState } from '@/data/sync'
import { createOutbox } from '@/data/sync/outbox/outbox'
import { syncDb } from '@/data/sync/syncDb'
import { updatePublicStatus } from '@/data/sync/syncEngine'
import { storageService } from './boot/loadAppState'
import { downloadBackup } from './boot/storageActions'
import { removeDeviceData } from './removeDeviceData'

vi.mock('./boot/storageActions', () => ({ downloadBackup: vi.fn(async () => false) }))

const outbox = createOutbox(syncDb)
const queue = () => outbox.add([{ type: 'contacts', entityId: 'ida', operation: 'write', timestamp: 1 }])

beforeEach(() => {
  vi.spyOn(storageService, 'settle').mockResolvedValue()
  vi.spyOn(storageService, 'factoryReset').mockResolvedValue({} as never)
  vi.spyOn(consentMirror, 'get').mockReturnValue({ status: 'granted' } as never)
  installBackendClient({
    rpc: () => ({ throwOnError: async () => ({ data: [] }) }),
    auth: { signOut: async () => {} },
  } as never)
  Object.assign(syncEngineState, { currentUserUid: 'kofi', isOnline: true, pendingCount: 0 })
  updatePublicStatus()
})

it.each([
  ['everything is in the cloud', async () => {}, true],
  [
    'the disk is full',
    async () => void vi.mocked(storageService.settle).mockRejectedValue(new Error('No room')),
    false,
  ],
  // Their keys are locked, so sync calls them neither pending nor failed.
  ['records wait for the encryption password', queue, false],
  [
    'the server refuses a record',
    async () => {
      await queue()
      await outbox.setAside('contacts', 'ida', { kind: 'permanent', status: 403, message: '', reason: '' })
    },
    false,
  ],
])(
  'saves a backup before it removes data, unless the cloud has all of it: %s',
  async (_case, prepare, isWithoutBackup) => {
    vi.spyOn(console, 'info').mockImplementation(() => {})
    await prepare()
    expect(await removeDeviceData()).toBe(isWithoutBackup)
    expect(vi.mocked(downloadBackup).mock.calls).toHaveLength(isWithoutBackup ? 0 : 1)
    vi.mocked(downloadBackup).mockClear()
    await outbox.clear()
  },
)
