import { isRecord } from '@/shared/utils/plain'
import type { SyncedKind } from '../syncedKinds'
import type { SyncVault } from '../syncPorts'

/** Name of the field that holds the encrypted part of a record whose other fields stay readable. */
const sealedPart = '_sealed'

const isFilled = (value: unknown): boolean =>
  typeof value === 'object' ? Object.values(value ?? {}).some(isFilled) : value !== undefined && value !== ''

/** Whether the record, or a part of it, may leave the device only encrypted. */
export const holdsSecrets = ({ isSensitive, sensitiveFields = [] }: SyncedKind, record: object): boolean =>
  !!isSensitive || sensitiveFields.some((field) => isFilled((record as Record<string, unknown>)[field]))

/** Makes of a record what the server may have: it is encrypted whole, or only its sensitive fields are. */
export async function sealRecord(
  vault: SyncVault,
  { isSensitive, sensitiveFields = [] }: SyncedKind,
  record: object,
): Promise<{ data: unknown; form: string }> {
  if (isSensitive) {
    const { text, form } = await vault.seal(record)
    return { data: text, form }
  }
  const isSecret = ([field]: [string, unknown]) => sensitiveFields.includes(field)
  const fields = Object.entries(record)
  const { text, form } = await vault.seal(Object.fromEntries(fields.filter(isSecret)))
  const readable = Object.fromEntries(fields.filter((field) => !isSecret(field)))
  return { data: { ...readable, [sealedPart]: text }, form }
}

/** Answers the part of a record that is readable without its key; null where all of it is encrypted, or nothing. */
export function readableOf(data: unknown): object | null {
  if (!isRecord(data) || !(sealedPart in data)) return null
  const { [sealedPart]: _, ...readable } = data
  return readable
}

/** Decrypts a record; null while the key is missing. */
export async function openRecord(vault: SyncVault, data: unknown): ReturnType<SyncVault['open']> {
  const readable = readableOf(data)
  if (!readable) return vault.open(data)
  const opened = await vault.open((data as Record<string, unknown>)[sealedPart])
  return opened && { ...opened, value: { ...readable, ...(opened.value as object) } }
}
