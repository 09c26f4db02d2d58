/*
 * Plays several devices of one person against a server held in memory. Each `openPage` loads the
 * modules anew, so whatever they held is gone, while `server` outlives the pages and passes the
 * row and the seed between them. Tests therefore set up or seal on one page and read on the next.
 */
import { IDBFactory } from 'fake-indexeddb'
import { afterAll, beforeEach, expect, it, vi } from 'vitest'

/** What the server keeps of one person, with the rules of its table. */
const server = { seed: 'a0b1', row: null as Record<string, unknown> | null, calls: 0 }

/** A query runs when it is awaited. */
function query(write: () => { code: string } | undefined = () => undefined) {
  const answer = async () => {
    const error = write() ?? null
    return { data: error ? null : [server.row], error }
  }
  // Each step returns the same object and ignores its arguments: filters have no effect, as there
  // is just one row.
  const steps = {
    eq: () => steps,
    select: () => steps,
    maybeSingle: async () => ({ data: server.row, error: null }),
    // biome-ignore lint/suspicious/noThenProperty: so do those of the client library
    then: (resolve: (value: unknown) => void) => void answer().then(resolve),
  }
  return steps
}

const table = () => ({
  select: () => query(),
  insert: (row: Record<string, unknown>) =>
    query(() => {
      // One row per person: a second insert gets PostgreSQL's code for a unique violation.
      if (server.row) return { code: '23505' }
      server.row = row
    }),
  // Changes the stored row in place, so a test that compares before and after needs a copy.
  update: (changes: Record<string, unknown>) => query(() => void Object.assign(server.row ?? {}, changes)),
})

const client = {
  from: table,
  functions: {
    async invoke() {
      // Counted so that a test can prove that a page didn't ask for the seed.
      server.calls++
      return { data: { seedHex: server.seed }, error: null }
    },
  },
}

/** A page that was loaded anew, on a device of its own or on the last one. */
async function openPage({ isNewDevice = true } = {}) {
  // Gives the page a new `encryptionStore` without a data key, as a reload does.
  vi.resetModules()
  if (isNewDevice) vi.stubGlobal('indexedDB', new IDBFactory())
  // Without a channel no page can get the key from another one, so each has to unlock by itself.
  vi.stubGlobal('BroadcastChannel', undefined)
  const encryption = await import('./index')
  const vault = encryption.createVault('ada')
  await vault.refresh()
  return { ...encryption, vault }
}

beforeEach(() => {
  const load = async () => client
  // `doMock` affects only later imports, which is why `openPage` imports the code itself.
  vi.doMock('@/data/backendClient', () => ({ loadBackendClient: load, needBackendClient: load }))
  vi.stubGlobal('navigator', { onLine: true })
  // The seed isn't reset here; the test that changes it puts it back.
  Object.assign(server, { row: null, calls: 0 })
})
afterAll(() => {
  vi.doUnmock('@/data/backendClient')
  vi.resetModules()
})

const ida = { id: 'ida', name: 'Ida Grün', phones: ['+49 30 1'] }

it('encrypts so that all devices of a person can read it, and nobody without their seed', async () => {
  const phone = await openPage()
  const texts = await Promise.all([phone.encryptEntity(ida, 'ada'), phone.encryptEntity(ida, 'ada')])
  // Each sealing draws a new start value, so equal records give different texts.
  expect(texts[0]).not.toBe(texts[1])
  expect(texts.join()).not.toContain('Ida Grün')
  const laptop = await openPage()
  expect(await laptop.vault.open(texts[0])).toEqual({ value: ida, form: 'entity' })
  server.seed = 'somebody else’s'
  const stranger = await openPage()
  expect(await stranger.vault.open(texts[0])).toBeNull()
  server.seed = 'a0b1'
})

it('reads lists in which plain, encrypted and unreadable records stand side by side', async () => {
  const { decryptState, encryptEntity } = await openPage()
  const newer = await encryptEntity({ ...ida, name: 'Ida Blau' }, 'ada')
  // Has the prefix of an encrypted value, but its three bytes are fewer than the start value of 12
  // alone.
  const foreign = 'kvr-entity-1:AAAA'
  const read = await decryptState({ contacts: [ida, { id: 'ben' }, newer, foreign] } as never, 'ada')
  // The later record with the same id takes the earlier one's place, and the unreadable text stays
  // as it was.
  expect(read.contacts).toEqual([{ ...ida, name: 'Ida Blau' }, { id: 'ben' }, foreign])
})

it('opens with the password or the recovery key alone, and locks with each new page', async () => {
  const phone = await openPage()
  const { recoveryKey } = await phone.setupEncryption('ada', 'film und foto')
  const { text, form } = await phone.vault.seal(ida)
  expect(JSON.stringify(server.row)).not.toContain('film')

  const laptop = await openPage()
  expect([laptop.vault.getForm(), await laptop.vault.open(text)]).toEqual([null, null])
  await expect(laptop.vault.seal(ida)).rejects.toThrow('locked')
  await expect(laptop.setupEncryption('ada', 'another one')).rejects.toThrow(laptop.DataKeyInUseError)
  // A copy, since an update would change the row itself and the comparison could never fail.
  const before = structuredClone(server.row)
  await expect(laptop.changeEncryptionPassword('ada', 'wrong', 'new one')).rejects.toThrow(
    laptop.WrongSecretError,
  )
  expect(server.row).toEqual(before)
  await laptop.unlockEncryption('ada', 'film und foto')
  expect(await laptop.vault.open(text)).toEqual({ value: ida, form })

  const forgetful = await openPage()
  // The recovery key has to work in small letters and with spaces for hyphens, as somebody may
  // type it.
  await forgetful.recoverEncryption('ada', recoveryKey.toLowerCase().replaceAll('-', ' '), 'new one')
  const again = await openPage()
  await expect(again.unlockEncryption('ada', 'film und foto')).rejects.toThrow(again.WrongSecretError)
  await again.unlockEncryption('ada', 'new one')
  // Same `form` as at the start: recovery changes the password, not the data key, so old texts
  // need no new encryption.
  expect(await again.vault.open(text)).toEqual({ value: ida, form })
})

it('goes on reading what was locked once the password is given up, and takes a new key for the next one', async () => {
  const phone = await openPage()
  await phone.setupEncryption('ada', 'film und foto')
  const first = await phone.vault.seal(ida)
  await phone.switchOffEncryption('ada', 'film und foto')
  expect(phone.vault.getForm()).toBe('entity')
  const laptop = await openPage()
  // This page never saw the password. It gets the old key from `releasedKeys`, where the entity
  // key opens it.
  expect(await laptop.vault.open(first.text)).toEqual({ value: ida, form: first.form })
  await laptop.setupEncryption('ada', 'second one')
  // The released key can be read without a password, so the next password must not protect new
  // records with it.
  expect(laptop.vault.getForm()).not.toBe(first.form)
  expect(await laptop.vault.open(first.text)).toMatchObject({ value: ida })
})

it('keeps the seed and its salt on the device, for days without a network', async () => {
  const { encryptEntity } = await openPage()
  const text = await encryptEntity(ida, 'ada')
  vi.stubGlobal('navigator', { onLine: false })
  const calls = server.calls
  const offline = await openPage({ isNewDevice: false })
  expect(await offline.vault.open(text)).toMatchObject({ value: ida })
  expect(server.calls).toBe(calls)
  // `atob` gives one character per byte, so the first 16 are the salt in front of the sealed
  // bytes.
  const salt = (sealed: string) => atob(sealed.split(':')[1] ?? '').slice(0, 16)
  expect(salt(await offline.encryptEntity(ida, 'ada'))).toBe(salt(text))
})
