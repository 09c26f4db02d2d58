import { beforeEach, expect, it, vi } from 'vitest'
import { needBackendClient } from '@/data/backendClient'
import { decodeLegacyStoredPassword, decryptApiKey, encryptApiKey } from '.'
import { credentialStore } from './services/credentialStore'

vi.mock('@/data/backendClient')
vi.mock(import('@/shared/services/config'), async (original) => {
  const { config, ...others } = await original()
  return { ...others, config: { ...config, legacyPassphrase: 'once', legacySalt: 'thirteen-char' } }
})

interface Row {
  user_id: string
  provider: string
  encrypted_data: object
  updated_at: string
}
/** The tables of one person's cloud. */
let tables: Record<string, Row[]>
const from = (name: string) => {
  tables[name] ??= []
  const rows = tables[name]
  const wanted: Partial<Row> = {}
  const found = () => rows.filter((row) => !wanted.provider || row.provider === wanted.provider)
  const query = (run: () => unknown) => ({
    eq(column: keyof Row, value: string) {
      Object.assign(wanted, { [column]: value })
      return this
    },
    maybeSingle: async () => ({ data: found()[0] ?? null, error: null }),
    // biome-ignore lint/suspicious/noThenProperty: queries of the client library are awaited
    then: (resolve: (answer: unknown) => void) => resolve({ data: run(), error: null }),
  })
  return {
    select: () => query(found),
    delete: () => query(() => (tables[name] = rows.filter((row) => !found().includes(row)))),
    async upsert(row: Row) {
      tables[name] = [...rows.filter(({ provider }) => provider !== row.provider), row]
      return { error: null }
    },
  }
}

const {
  saveCredentials,
  getCredentials,
  listConfiguredProviders,
  removeCredentials,
  reEncryptAllCredentials,
} = credentialStore

beforeEach(async () => {
  tables = {}
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(console, 'error').mockReturnValue()
  vi.mocked(needBackendClient).mockResolvedValue({ from } as never)
  for (const provider of ['lexware', 'sevdesk']) await removeCredentials(provider)
})

it('opens an envelope with its password alone, whatever version it names', async () => {
  const envelope = await encryptApiKey('schlüssel', 'p')
  expect(JSON.stringify(envelope)).not.toContain('schl')
  expect(await decryptApiKey({ ...envelope, version: 7 }, 'p')).toBe('schlüssel')
  await expect(decryptApiKey(envelope, 'q')).rejects.toThrow('Decryption failed')
})

it('replaces a key only with its password, and forgets one without it', async () => {
  expect(await saveCredentials('lexware', 'a', 'p', 'ada')).toEqual({ cloudSynced: true })
  await expect(saveCredentials('lexware', 'b', 'q', 'ada')).rejects.toThrow('Password verification failed')
  await expect(getCredentials('lexware', 'q')).rejects.toThrow('Invalid password')
  await removeCredentials('lexware', 'ada')
  expect(await listConfiguredProviders('ada')).toEqual([])
  await saveCredentials('lexware', 'b', 'q')
  expect(await getCredentials('lexware', 'q')).toEqual({ apiKey: 'b', fromCloud: false })
})

it('takes the newer key of device and cloud, and works without the cloud', async () => {
  await saveCredentials('lexware', 'a', 'p', 'ada')
  await removeCredentials('lexware')
  expect(await listConfiguredProviders('ada')).toEqual([{ provider: 'lexware', fromCloud: true }])
  expect(await getCredentials('lexware', 'p', 'ada')).toEqual({ apiKey: 'a', fromCloud: true })
  expect(await getCredentials('lexware', 'p', 'ada')).toEqual({ apiKey: 'a', fromCloud: false })
  vi.mocked(needBackendClient).mockRejectedValue(new TypeError('Failed to fetch'))
  expect(await saveCredentials('lexware', 'b', 'p', 'ada')).toEqual({ cloudSynced: false })
  expect(await getCredentials('lexware', 'p', 'ada')).toEqual({ apiKey: 'b', fromCloud: false })
})

it('encrypts all anew after the password was changed, and names those that it could not open', async () => {
  await saveCredentials('lexware', 'a', 'old')
  await saveCredentials('sevdesk', 'b', 'another')
  const report = await reEncryptAllCredentials('old', 'new', 'ada')
  expect(report).toMatchObject({ reEncrypted: 1, failed: 1, errors: [expect.stringMatching(/^sevdesk: /)] })
  expect(await getCredentials('lexware', 'new', 'ada')).toMatchObject({ apiKey: 'a' })
  expect(tables.billing_credentials?.map(({ provider }) => provider)).toEqual(['lexware'])
})

it('reads a password that an older version kept', async () => {
  const bytes = (text: string) => new TextEncoder().encode(text)
  const secret = await crypto.subtle.importKey('raw', bytes('once'), 'PBKDF2', false, ['deriveKey'])
  const derivation = { name: 'PBKDF2', hash: 'SHA-256', iterations: 600_000, salt: bytes('thirteen-char') }
  const key = await crypto.subtle.deriveKey(derivation, secret, { name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
  ])
  const iv = new Uint8Array(12)
  const sealed = new Uint8Array(await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, bytes('geheim')))
  const stored = `e1:${[iv, sealed].map((part) => btoa(String.fromCharCode(...part))).join(':')}`
  expect(await decodeLegacyStoredPassword(stored)).toBe('geheim')
  for (const other of ['e1:abc', 'plain', '', null, `${stored}x`])
    expect(await decodeLegacyStoredPassword(other)).toBeNull()
})
