import { hashContract, isWithdrawn } from '@/data/contracts'
import { endSigningLinks, listLinksBefore } from '@/data/contracts/services/signingLinks'
import { contracts } from '@/data/records/contracts'
import { syncEngineState } from '@/data/sync'
import { syncDb } from '@/data/sync/syncDb'
import { createSyncNotes, putBackAt } from '@/data/sync/syncNotes'
import { askCollab } from '../collab/askCollab'
import { getRecord } from '../records'

const endedAt = 'oldLinksEndedAt'

/**
 * A server that was put back to an older copy opens links again whose text was replaced since: nobody shall sign that. Call
 * it once this device has all that the server has.
 */
export async function endOldLinks(): Promise<void> {
  if (syncEngineState.lockedCount) return // contracts may be among them
  const notes = createSyncNotes(syncDb)
  const putBack = (await notes.read<number>(putBackAt)) ?? 0
  if (putBack <= ((await notes.read<number>(endedAt)) ?? 0)) return
  for (const { id, contractId, contentHash } of await askCollab((client) =>
    listLinksBefore(client, new Date(putBack)),
  )) {
    const contract = getRecord(contracts, contractId)
    if (!contract) continue
    const isOut = !contract.deleted && !isWithdrawn(contract)
    if (isOut && (await hashContract(contract)) === contentHash) continue
    await askCollab((client) => endSigningLinks(client, { id }, 'changed'))
  }
  await notes.write(endedAt, putBack)
}
