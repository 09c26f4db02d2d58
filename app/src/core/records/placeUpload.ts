import { mapFields } from '@/data/changes'
import { recordKinds } from '@/data/records'
import { isPendingUploadRef } from '@/data/sync'
import { isRecord } from '@/shared/utils/plain'
import { commitChanges } from '../state/commitChanges'
import { loadWholeState } from './loadRecords'
import { receivedRecords } from './receivedRecords'

const isLocalAddress = (value: unknown) =>
  typeof value === 'string' && (isPendingUploadRef(value) || value.startsWith('blob:'))

/** The value with the lasting address of a file in the place of the local one. */
function withAddress(value: unknown, clientToken: string, address: string): unknown {
  if (Array.isArray(value)) {
    const next = value.map((entry) => withAddress(entry, clientToken, address))
    return next.some((entry, index) => entry !== value[index]) ? next : value
  }
  if (!isRecord(value)) return value
  if (value.pendingClientToken !== clientToken)
    return mapFields(value, (part) => withAddress(part, clientToken, address))
  const { pendingClientToken: _token, pendingBlobKey: _key, ...fields } = value
  return Object.fromEntries(
    Object.entries(fields).map(([field, part]) => [field, isLocalAddress(part) ? address : part]),
  )
}

/**
 * Gives an uploaded file its address in whichever records hold its token, whether a screen shows them or not. Answers
 * whether there was one.
 */
export async function placeUpload(clientToken: string, address: string): Promise<boolean> {
  await loadWholeState()
  const changes = [...recordKinds.values()].flatMap((kind) => {
    if (kind.staysHere) return []
    return receivedRecords.readAll(kind.key).flatMap((before) => {
      const after = withAddress(before, clientToken, address) as object
      const id = kind.shape === 'list' ? (before as { id: string }).id : kind.shape
      return after === before ? [] : [{ key: kind.key, id, before, after }]
    })
  })
  commitChanges(changes, { isAutomatic: true, skipLocked: true })
  return changes.length > 0
}
