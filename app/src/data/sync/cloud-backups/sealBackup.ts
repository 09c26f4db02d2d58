import { isRecord } from '@/shared/utils/plain'
import { holdsSecrets } from '../rows/secrets'
import { findKind } from '../syncedKinds'
import type { SyncVault } from '../syncPorts'

/** A record as it may stand in a file: encrypted if it is sensitive. Rejects while that is locked. */
export async function sealEntity(vault: SyncVault, type: string, entity: unknown): Promise<unknown> {
  const kind = findKind(type)
  const isSecret = kind && isRecord(entity) && holdsSecrets(kind, entity)
  return isSecret ? (await vault.seal(entity)).text : entity
}

/** Encrypts the sensitive records of whole lists, by the names of their kinds. */
export async function sealLists(
  vault: SyncVault,
  content: Readonly<Record<string, unknown>>,
): Promise<Record<string, unknown>> {
  const entries = Object.entries(content).map(async ([key, value]) => [
    key,
    Array.isArray(value) ? await Promise.all(value.map((entry) => sealEntity(vault, key, entry))) : value,
  ])
  return Object.fromEntries(await Promise.all(entries))
}
