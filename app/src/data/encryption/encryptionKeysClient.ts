import { loadBackendClient, needBackendClient } from '@/data/backendClient'
import { reportError } from '@/shared/services/logger'

export interface KdfParams {
  /** Parallelism, passes, and memory in KiB. */
  p: number
  t: number
  m: number
}

/** The data key of a person, as their server keeps it: only devices can open it. */
export interface EncryptionKeysRecord {
  keyId: string
  kdf: string
  kdfParams: KdfParams
  passwordSalt: string
  passwordWrappedDek: string
  recoverySalt: string
  recoveryWrappedDek: string
  /** Keys that were given up, by their ids: encrypted like any record of people without a password. */
  releasedKeys: Record<string, string>
}

/** Another device was faster: its data key must not be replaced. */
export class DataKeyInUseError extends Error {}

const columns = {
  keyId: 'key_id',
  kdf: 'kdf',
  kdfParams: 'kdf_params',
  passwordSalt: 'password_salt',
  passwordWrappedDek: 'password_wrapped_dek',
  recoverySalt: 'recovery_salt',
  recoveryWrappedDek: 'recovery_wrapped_dek',
  releasedKeys: 'released_keys',
} as const satisfies Record<keyof EncryptionKeysRecord, string>
const names = Object.entries(columns) as [keyof EncryptionKeysRecord, string][]

const toRow = (record: Partial<EncryptionKeysRecord>) =>
  Object.fromEntries(names.flatMap(([name, column]) => (name in record ? [[column, record[name]]] : [])))

function fail(error: unknown, name: string): never {
  const { code } = error as { code?: string }
  if (code === '23505' || code === 'data_key_in_use') throw new DataKeyInUseError()
  reportError({ message: `${name} failed`, error, source: `encryptionKeysClient.${name}` })
  throw error
}

/** The person's keys; null for people who have never set a password. */
export async function fetchEncryptionKeys(uid: string): Promise<EncryptionKeysRecord | null> {
  const client = uid ? await loadBackendClient() : null
  if (!client) return null
  const { data: row, error } = await client.from('encryption_keys').select().eq('user_id', uid).maybeSingle()
  if (error) fail(error, 'fetchEncryptionKeys')
  return row && (Object.fromEntries(names.map(([name, column]) => [name, row[column]])) as never)
}

async function needTable(uid: string, name: string) {
  if (!uid) throw new Error(`${name}: uid is required`)
  return (await needBackendClient()).from('encryption_keys')
}

/** Rejects where there are keys already. */
export async function insertEncryptionKeys(uid: string, record: EncryptionKeysRecord): Promise<void> {
  const table = await needTable(uid, 'insertEncryptionKeys')
  const { error } = await table.insert({ user_id: uid, ...toRow(record) })
  if (error) fail(error, 'insertEncryptionKeys')
}

/** Writes only what it is given: another device may change the rest at the same time. */
export async function updateEncryptionKeys(
  uid: string,
  keyId: string,
  changes: Partial<EncryptionKeysRecord>,
): Promise<void> {
  const table = await needTable(uid, 'updateEncryptionKeys')
  const { data, error } = await table
    .update(toRow(changes))
    .eq('user_id', uid)
    .eq('key_id', keyId)
    .select('key_id')
  if (error) fail(error, 'updateEncryptionKeys')
  if (!data?.length) throw new DataKeyInUseError()
}
