import { type Bytes, randomBytes, toBase64 } from './ciphertext'
import { encryptionStore, refreshKeys, statusOf, unlockWith } from './dataKey'
import { defaultKdfParams } from './deriveKekBytes'
import {
  DataKeyInUseError,
  type EncryptionKeysRecord,
  insertEncryptionKeys,
  updateEncryptionKeys,
} from './encryptionKeysClient'
import { encryptEntity } from './entityKey'
import { createRecoveryKey, normalizeRecoveryKey } from './recoveryKey'
import { unwrapDek, wrapDek } from './wrappedKeys'

const kdf = 'argon2id'
const dekLength = 32

function demand(value: unknown, what: string) {
  if (typeof value !== 'string' || !value) throw new Error(`encryptionService: ${what} is required`)
}

async function loadKeys(uid: string): Promise<EncryptionKeysRecord> {
  const keys = await refreshKeys(uid)
  if (!keys) throw new Error('encryptionService: no encryption password is set')
  return keys
}

const openWithPassword = (
  { passwordWrappedDek, passwordSalt, kdfParams }: EncryptionKeysRecord,
  password: string,
) => unwrapDek(passwordWrappedDek, passwordSalt, password, kdfParams)

const wrapForPassword = async (dek: Bytes, password: string, params = defaultKdfParams) => {
  const { salt, wrappedDek } = await wrapDek(dek, password, params)
  return { passwordSalt: salt, passwordWrappedDek: wrappedDek }
}

const wrapForRecovery = async (dek: Bytes, recoveryKey: string, params = defaultKdfParams) => {
  const { salt, wrappedDek } = await wrapDek(dek, normalizeRecoveryKey(recoveryKey), params)
  return { recoverySalt: salt, recoveryWrappedDek: wrappedDek }
}

/**
 * Sets a password: sensitive records then leave the device only as those who know it can read them. Nobody keeps the
 * recovery key but the person. Rejects with a `DataKeyInUseError` where another device has set a password.
 */
export async function setupEncryption(uid: string, password: string): Promise<{ recoveryKey: string }> {
  demand(uid, 'uid')
  demand(password, 'password')
  const dek = randomBytes(dekLength)
  const recoveryKey = createRecoveryKey()
  const [forPassword, forRecovery] = await Promise.all([
    wrapForPassword(dek, password),
    wrapForRecovery(dek, recoveryKey),
  ])
  const keyId = crypto.randomUUID()
  const record = { keyId, kdf, kdfParams: defaultKdfParams, ...forPassword, ...forRecovery }
  const older = await refreshKeys(uid)
  if (older && statusOf(encryptionStore.getState()) !== 'off') throw new DataKeyInUseError()
  if (older) await updateEncryptionKeys(uid, older.keyId, record)
  else await insertEncryptionKeys(uid, { ...record, releasedKeys: {} })
  await refreshKeys(uid)
  await unlockWith(uid, keyId, dek)
  return { recoveryKey }
}

/** Unlocks until this page is closed. Rejects with a `WrongSecretError` for another password. */
export async function unlockEncryption(uid: string, password: string): Promise<void> {
  const keys = await loadKeys(uid)
  await unlockWith(uid, keys.keyId, await openWithPassword(keys, password))
}

/** Gives whoever forgot the password a new one. */
export async function recoverEncryption(
  uid: string,
  recoveryKey: string,
  newPassword: string,
): Promise<void> {
  demand(newPassword, 'new password')
  const keys = await loadKeys(uid)
  const { recoveryWrappedDek, recoverySalt, kdfParams } = keys
  const secret = normalizeRecoveryKey(recoveryKey)
  const dek = await unwrapDek(recoveryWrappedDek, recoverySalt, secret, kdfParams)
  await updateEncryptionKeys(uid, keys.keyId, await wrapForPassword(dek, newPassword, kdfParams))
  await unlockWith(uid, keys.keyId, dek)
}

export async function changeEncryptionPassword(
  uid: string,
  currentPassword: string,
  newPassword: string,
): Promise<void> {
  demand(newPassword, 'new password')
  const keys = await loadKeys(uid)
  const dek = await openWithPassword(keys, currentPassword)
  await updateEncryptionKeys(uid, keys.keyId, await wrapForPassword(dek, newPassword, keys.kdfParams))
  await unlockWith(uid, keys.keyId, dek)
}

/** The older one no longer works. */
export async function regenerateRecoveryKey(uid: string, password: string): Promise<{ recoveryKey: string }> {
  const keys = await loadKeys(uid)
  const dek = await openWithPassword(keys, password)
  const recoveryKey = createRecoveryKey()
  await updateEncryptionKeys(uid, keys.keyId, await wrapForRecovery(dek, recoveryKey, keys.kdfParams))
  return { recoveryKey }
}

/**
 * Sensitive records are written as for people without a password again. The data key stays, readable for whoever can
 * sign in: devices that were offline may still send records that need it, and older backups do.
 */
export async function switchOffEncryption(uid: string, password: string): Promise<void> {
  const keys = await loadKeys(uid)
  const { keyId, releasedKeys } = keys
  const released = await encryptEntity(toBase64(await openWithPassword(keys, password)), uid)
  await updateEncryptionKeys(uid, keyId, { releasedKeys: { ...releasedKeys, [keyId]: released } })
  await refreshKeys(uid)
}
