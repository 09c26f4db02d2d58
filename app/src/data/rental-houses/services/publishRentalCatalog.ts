import type { SupabaseClient } from '@supabase/supabase-js'
import { throughSteps } from '@/shared/utils/inSlices'
import { stableId } from '@/shared/utils/stableId'
import { type CatalogueSources, catalogueSteps } from '../buildCatalogue'
import type { CatalogueCopies } from '../catalogue'
import { type CatalogueAccess, type OwnCatalogue, sendCatalogue } from './catalogues'

interface PublishOptions extends CatalogueSources, Partial<Pick<CatalogueAccess, 'publicEnabled'>> {
  uid: string | null | undefined
  sharedUserIds?: readonly string[]
  /** The hash of what the server has; the same content is not sent again. */
  knownHash?: string | undefined
  client: Pick<SupabaseClient, 'from' | 'rpc'>
}

/** The copies of a catalogue, with a hash by which a device tells whether they have changed since it last sent them. */
export function* hashedSteps(
  sources: CatalogueSources,
): Generator<void, { copies: CatalogueCopies; contentHash: string }> {
  const copies = yield* catalogueSteps(sources)
  yield
  const text = JSON.stringify(copies)
  yield
  return { copies, contentHash: stableId(text) }
}

/** Sends the copies of a catalogue; null where the server has the same ones already. Never throws where it refuses them. */
export async function publishRentalCatalog({
  uid,
  publicEnabled,
  sharedUserIds,
  knownHash,
  client,
  ...sources
}: PublishOptions): Promise<OwnCatalogue | { error: string } | null> {
  const { id: houseId } = sources.house
  if (!houseId) return { error: 'missing house id' }
  if (!uid) return { error: 'not authenticated' }
  const { copies, contentHash } = await throughSteps(hashedSteps(sources))
  const isAccessSame = publicEnabled === undefined && sharedUserIds === undefined
  if (isAccessSame && contentHash === knownHash) return null
  try {
    const ids = { uid, houseId, contentHash }
    return await sendCatalogue(client, ids, copies, { publicEnabled, sharedUserIds })
  } catch (error) {
    return { error: error instanceof Error ? error.message : String(error) }
  }
}
