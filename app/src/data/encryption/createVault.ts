/*
 * Seals and opens single records for the sync, with either the entity key or the data key behind a
 * password. `refresh` comes first: before it the form is undefined and `seal` throws. Opening goes
 * by the prefix of the text, not by the current form, so older records stay readable after a
 * switch.
 */
import type { SyncVault } from '@/data/sync/syncPorts'
import { dekPrefix, isCiphertext } from './ciphertext'
import { decryptWithDek, encryptionStore, encryptWithDek, refreshKeys, statusOf } from './dataKey'
import { decryptEntity, encryptEntity } from './entityKey'
import { seedFor } from './serverSeed'

const entityForm = 'entity'

/**
 * Null means locked, undefined not known yet; `seal` refuses both.
 */
function getForm(): string | null | undefined {
  const state = encryptionStore.getState()
  const status = statusOf(state)
  if (status === 'off') return entityForm
  if (status === 'unlocked') return state.keys?.keyId
  return status === 'locked' ? null : undefined
}

/** Encrypts the sensitive records of one person on their way out, as the person has chosen. */
export const createVault = (uid: string): SyncVault => ({
  async refresh() {
    await seedFor(uid)
    await refreshKeys(uid)
  },
  getForm,
  async seal(record) {
    const form = getForm()
    if (!form) throw new Error('entityEncryption: locked — no key to encrypt with')
    return { form, text: await (form === entityForm ? encryptEntity(record, uid) : encryptWithDek(record)) }
  },
  async open(data) {
    if (!isCiphertext(data)) return { value: data }
    try {
      if (!data.startsWith(dekPrefix)) return { value: await decryptEntity(data, uid), form: entityForm }
      const { value, keyId } = await decryptWithDek(data, uid)
      return { value, form: keyId }
    } catch {
      return null // the key is missing
    }
  },
})
