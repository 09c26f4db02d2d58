import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { notificationCenterService } from '@/data/notifications'
import { SharedVault } from '../testing/SharedVault'

interface StoredFile {
  body: Blob
  created_at: string
}

/** The bucket of one person, as the client library shows it. */
const files = new Map<string, StoredFile>()
const bucket = {
  async upload(path: string, body: Blob) {
    files.set(path, { body, created_at: new Date().toISOString() })
    return { error: null }
  },
  async list(folder: string, { limit, offset }: { limit: number; offset: number }) {
    const found = [...files].map(([path, { created_at }]) => ({
      name: path.slice(folder.length + 1),
      created_at,
    }))
    const newest = found.sort((one, other) => other.created_at.localeCompare(one.created_at))
    return { data: newest.slice(offset, offset + limit), error: null }
  },
  async remove(paths: string[]) {
    for (const path of paths) files.delete(path)
    return { error: null }
  },
  download: async (path: string) => ({ data: files.get(path)?.body, error: null }),
}

async function load() {
  const { consentMirror } = await import('@/data/auth')
  vi.spyOn(consentMirror, 'get').mockReturnValue({ status: 'granted' } as never)
  return {
    ...(await import('./index')),
    ...(await import('@/data/storage-service/conflictBackupCleanup')),
    ...(await import('@/data/storage-service/conflictSafetyBackups')),
  }
}

beforeAll(() => {
  vi.resetModules()
  vi.doMock('@/data/backendClient', () => ({
    needBackendClient: async () => ({ storage: { from: () => bucket } }),
  }))
})
beforeEach(() => files.clear())
afterAll(() => {
  vi.doUnmock('@/data/backendClient')
  vi.resetModules()
})

const contact = { id: 'abc-123', name: 'Ida Grün' }

it('keeps both versions of a conflict in the cloud, and none that others could read', async () => {
  const { createConflictSafetyBackups, parseConflictBackupName, syncBackupStorage } = await load()
  const { vault } = new SharedVault().open(() => {})
  await vault.refresh()
  const versions = { local: contact, remote: { ...contact, name: 'Ida Blau' }, base: undefined }
  await createConflictSafetyBackups(vault, 'me', { type: 'contacts', id: contact.id, ...versions })
  const names = (await syncBackupStorage.listBackups('me')).map(({ name }) => name).sort()
  expect(names.map(parseConflictBackupName)).toMatchObject(
    ['local', 'remote'].map((source) => ({ type: 'contacts', entityId: contact.id, source })),
  )
  const stored = await syncBackupStorage.downloadCloudBackup('me', names[0] ?? '')
  expect(stored).toMatchObject({ type: 'contacts', id: contact.id, source: 'local' })
  expect(await vault.open(stored.data)).toMatchObject({ value: contact })
  expect(String(stored.data)).toMatch(/^entity/)
  expect(parseConflictBackupName('backup_conflict_contacts_a_b_local_2026.json').type).toBe('unknown')
})

it('keeps a copy of a project with its contacts encrypted, or waits while they are locked', async () => {
  const { createCloudBackups, syncBackupStorage } = await load()
  const account = new SharedVault()
  const page = account.open(() => {})
  const backup = { projects: [{ id: 'p', name: 'Nordlicht' }], contacts: [contact] } as never
  expect(await createCloudBackups(page.vault).uploadProject('me', 'p', backup)).toBe(true)
  const [{ name = '' } = {}] = await syncBackupStorage.listBackups('me')
  const stored = await syncBackupStorage.downloadCloudBackup('me', name)
  expect(stored).toMatchObject({ type: 'project-auto', projects: [{ name: 'Nordlicht' }] })
  expect(JSON.stringify(stored.contacts)).toContain('entity|')
  page.setPassword()
  const other = account.open(() => {})
  expect(await createCloudBackups(other.vault).uploadProject('me', 'p', backup)).toBe(false)
})

it('deletes what has grown too old, but never the newest backup of a project that lives', async () => {
  const { cleanupCloudAutoBackups, cleanupCloudConflictBackups } = await load()
  const add = (name: string, days: number) =>
    files.set(`me/${name}`, {
      body: new Blob(),
      created_at: new Date(Date.now() - days * 864e5).toISOString(),
    })
  const fill = () => {
    add('project-auto-a-1.json.gz', 3)
    add('project-auto-a-2.json.gz', 2)
    add('project-auto-gone-1.json', 2)
    add('project-auto-gone-2.json', 0.5)
    add('backup_conflict_contacts_x_local_t.json', 91)
    add('backup_conflict_contacts_x_local_u.json', 89)
  }
  fill()
  expect(await cleanupCloudAutoBackups('me')).toBe(2)
  fill()
  expect(await cleanupCloudAutoBackups('me', 24, new Set(['a']))).toBe(2)
  expect(await cleanupCloudConflictBackups('me')).toBe(1)
  expect([...files.keys()].sort()).toEqual([
    'me/backup_conflict_contacts_x_local_u.json',
    'me/project-auto-a-2.json.gz',
    'me/project-auto-gone-2.json',
  ])
})

it('keeps both versions of a conflict for 90 days where another device has stored a number that nobody chose', async () => {
  const { readConflictCopyDays } = await load()
  expect([365, 0, -1, '30'].map(readConflictCopyDays)).toEqual([365, 90, 90, 90])
})

it('clears away the copies that an older version made of own gear, once', async () => {
  const { cleanupOwnedGearConflictSpam } = await import('@/data/storage-service/ownedGearConflictSpam')
  const add = (name: string) => files.set(`me/${name}`, { body: new Blob(), created_at: '' })
  add('backup_conflict_ownedGear_a-1_local_t.json')
  add('backup_conflict_contacts_a-1_local_t.json')
  await notificationCenterService.addNotification({
    type: 'sync',
    title: 'Conflict Backup Created',
    message: 'A sync conflict was detected for ownedGear/a-1.',
  })
  const done = await cleanupOwnedGearConflictSpam('me')
  expect(done).toEqual({ skipped: false, filesDeleted: 1, notificationsDeleted: 1 })
  expect([...files.keys()]).toEqual(['me/backup_conflict_contacts_a-1_local_t.json'])
})

it('encrypts copies of business details that an older version left readable', async () => {
  const { syncBackupStorage } = await load()
  const { sealOlderCopies } = await import('@/data/storage-service/sealOlderCopies')
  const { vault } = new SharedVault().open(() => {})
  await vault.refresh()
  const keep = (type: string, data: object) =>
    syncBackupStorage.uploadBackup('me', `backup_conflict_${type}_global_local_t`, { type, data })
  await keep('userPreferences', { financials: { iban: 'DE02' } })
  await keep('projects', { name: 'Nordlicht' })
  await sealOlderCopies('me', vault)
  const names = (await syncBackupStorage.listBackups('me')).map(({ name }) => name)
  const copies = await Promise.all(names.map((name) => syncBackupStorage.downloadCloudBackup('me', name)))
  expect(copies.map(({ type, data }) => [type, typeof data]).sort()).toEqual([
    ['projects', 'object'],
    ['userPreferences', 'string'],
  ])
})

it.each([
  ['[]', 'Downloaded backup is not a valid object'],
  ['{"data": 1}', 'Downloaded backup missing required field: type'],
  ['{', 'Downloaded backup is not valid JSON'],
])('refuses a file that is no backup: %s', async (text, message) => {
  const { syncBackupStorage } = await load()
  files.set('me/file.json', { body: new Blob([text]), created_at: '' })
  await expect(syncBackupStorage.downloadCloudBackup('me', 'file.json')).rejects.toThrow(message)
})
