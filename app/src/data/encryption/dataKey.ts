import { createStore } from 'zustand/vanilla'
import { needBackendClient } from '@/data/backendClient'
import { openBroadcastChannel } from '@/shared/services/openBroadcastChannel'
import { storageNames } from '@/shared/services/storageNames'
import {
  type Bytes,
  dekPrefix,
  fromBase64,
  fromJsonBytes,
  open,
  seal,
  toBase64,
  toJsonBytes,
} from './ciphertext'
import { type EncryptionKeysRecord, fetchEncryptionKeys } from './encryptionKeysClient'
import { decryptEntity } from './entityKey'

interface DataKey {
  id: string
  key: CryptoKey
}

export interface EncryptionState {
  uid: string | null
  /** The keys as the server has them: null without a password, undefined while nobody has asked. */
  keys: EncryptionKeysRecord | null | undefined
  /** Lives in the pages that are open, and nowhere else. */
  dataKey: DataKey | null
}

export type EncryptionStatus = 'unknown' | 'off' | 'locked' | 'unlocked'

const nobody: EncryptionState = { uid: null, keys: undefined, dataKey: null }
export const encryptionStore = createStore<EncryptionState>(() => nobody)

export function statusOf({ keys, dataKey }: EncryptionState): EncryptionStatus {
  if (keys === undefined) return 'unknown'
  if (!keys || Object.hasOwn(keys.releasedKeys, keys.keyId)) return 'off'
  return dataKey?.id === keys.keyId ? 'unlocked' : 'locked'
}

/** Learns from the server how this person encrypts. */
export async function refreshKeys(uid: string): Promise<EncryptionKeysRecord | null> {
  // Fails without a backend: else it would look as if there were no password.
  await needBackendClient()
  const keys = await fetchEncryptionKeys(uid)
  const { uid: before, dataKey } = encryptionStore.getState()
  encryptionStore.setState({ uid, keys, dataKey: before === uid ? dataKey : null })
  if (statusOf(encryptionStore.getState()) === 'locked') askOtherTabs(uid)
  return keys
}

export function forgetKeys(): void {
  encryptionStore.setState(nobody)
}

export async function importDek(bytes: Bytes): Promise<CryptoKey> {
  return crypto.subtle.importKey('raw', bytes, 'AES-GCM', false, ['encrypt', 'decrypt'])
}

export async function unlockWith(uid: string, id: string, bytes: Bytes): Promise<void> {
  const dataKey = { id, key: await importDek(bytes) }
  encryptionStore.setState({ dataKey })
  tabs()?.postMessage({ uid, dataKey })
}

interface TabMessage {
  uid: string
  /** The key; missing in a question. */
  dataKey?: DataKey
}

let channel: BroadcastChannel | null | undefined

/** Who unlocked one tab has unlocked the browser. */
function tabs(): BroadcastChannel | null {
  if (channel !== undefined) return channel
  channel = openBroadcastChannel(storageNames.encryptionChannel)
  channel?.addEventListener('message', ({ data }: MessageEvent<TabMessage>) => {
    const { uid, dataKey } = encryptionStore.getState()
    if (data.uid !== uid) return
    if (data.dataKey) encryptionStore.setState({ dataKey: data.dataKey })
    else if (dataKey) channel?.postMessage({ uid, dataKey })
  })
  return channel
}

const askOtherTabs = (uid: string) => tabs()?.postMessage({ uid })

/** Encrypts for whoever knows the encryption password. */
export async function encryptWithDek(entity: unknown): Promise<string> {
  const { dataKey } = encryptionStore.getState()
  if (!dataKey) throw new Error('entityEncryption: locked — no DEK to encrypt with')
  return dekPrefix + toBase64(await seal(dataKey.key, toJsonBytes(entity)))
}

/** Decrypts, and answers which data key it was. Rejects while that is missing. */
export async function decryptWithDek(text: string, uid: string): Promise<{ value: unknown; keyId: string }> {
  const sealed = fromBase64(text.slice(dekPrefix.length))
  const { keys, dataKey } = encryptionStore.getState()
  const openWith = async ({ id, key }: DataKey) => ({
    value: fromJsonBytes(await open(key, sealed)),
    keyId: id,
  })
  const released = Object.entries(keys?.releasedKeys ?? {}).map(async ([id, wrapped]) =>
    openWith({ id, key: await importDek(fromBase64(String(await decryptEntity(wrapped, uid)))) }),
  )
  return Promise.any([...(dataKey ? [openWith(dataKey)] : []), ...released])
}
