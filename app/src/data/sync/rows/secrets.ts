import { isRecord } from '@/shared/utils/plain'
import type { SyncedKind } from '../syncedKinds'
import type { SyncVault } from '../syncPorts'

/** Holds the encrypted fields of a record whose others stay readable. */
const sealedPart = '_sealed'

const isFilled = (value: unknown): boolean =>
  typeof value === 'object' ? Object.values(value ?? {}).some(isFilled) : value !== undefined && value !== ''

/** Whether the record, or a part of it, may leave the device only encrypted. */
export const holdsSecrets = ({ isSensitive, sensitiveFields = [] }: SyncedKind, record: object): boolean =>
  !!isSensitive || sensitiveFields.some((field) => isFilled((record as Record<string, unknown>)[field]))

/** A record as the server may have it: a text, or only its sensitive fields in one. */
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

/** What can be read of a record without its key; null where that is nothing. */
export function readableOf(data: unknown): object | null {
  if (!isRecord(data) || !(sealedPart in data)) return null
  const { [sealedPart]: _, ...readable } = data
  return readable
}

/** The record in plain form; null while the key is missing. */
export async function openRecord(vault: SyncVault, data: unknown): ReturnType<SyncVault['open']> {
  const readable = readableOf(data)
  if (!readable) return vault.open(data)
  const opened = await vault.open((data as Record<string, unknown>)[sealedPart])
  return opened && { ...opened, value: { ...readable, ...(opened.value as object) } }
}
