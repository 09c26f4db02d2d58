import { type Change, mapFields } from '@/data/changes'
import type { RecordKind } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { isPendingUploadRef } from '@/data/sync'
import { isRecord } from '@/shared/utils/plain'
import { commitChanges, subscribeToChanges } from '../state/commitChanges'
import { loadWholeState } from './loadRecords'
import { receivedRecords } from './receivedRecords'

/** Lasting addresses of files, by the tokens of the records that wait for them. */
type Addresses = ReadonlyMap<unknown, string>

const isLocalAddress = (value: unknown) =>
  typeof value === 'string' && (isPendingUploadRef(value) || value.startsWith('blob:'))

/** The value with the lasting addresses of files in the place of their local ones. */
function withAddresses(value: unknown, addresses: Addresses): unknown {
  if (Array.isArray(value)) {
    const next = value.map((entry) => withAddresses(entry, addresses))
    return next.some((entry, index) => entry !== value[index]) ? next : value
  }
  if (!isRecord(value)) return value
  const address = addresses.get(value.pendingClientToken)
  if (!address) return mapFields(value, (part) => withAddresses(part, addresses))
  const { pendingClientToken: _token, pendingBlobKey: _key, ...fields } = value
  return Object.fromEntries(
    Object.entries(fields).map(([field, part]) => [field, isLocalAddress(part) ? address : part]),
  )
}

function readdress(kind: RecordKind, before: object | undefined, addresses: Addresses): Change[] {
  const after = withAddresses(before, addresses) as object | undefined
  const id = kind.shape === 'list' ? (before as { id: string } | undefined)?.id : kind.shape
  return after === before || !id ? [] : [{ key: kind.key, id, before, after }]
}

const quietly = { isAutomatic: true, skipLocked: true }

const placed = new Map<unknown, string>()
let isFollowing = false

/**
 * A step from before an upload names the file by its local address, which leads nowhere once it is sent. Whoever undoes
 * such a step and does it again gets the lasting one.
 */
function followSteps(): void {
  if (isFollowing) return
  isFollowing = true
  subscribeToChanges((changes, { skipLocked }) => {
    if (!skipLocked) return
    queueMicrotask(() =>
      commitChanges(
        changes.flatMap(({ key, id }) => {
          const kind = recordKinds.get(key)
          return kind && !kind.staysHere ? readdress(kind, receivedRecords.read(key, id), placed) : []
        }),
        quietly,
      ),
    )
  })
}

/**
 * Gives an uploaded file its address in whichever records hold its token, whether a screen shows them or not. Answers
 * whether there was one.
 */
export async function placeUpload(clientToken: string, address: string): Promise<boolean> {
  await loadWholeState()
  const addresses = new Map([[clientToken, address]])
  const changes = [...recordKinds.values()].flatMap((kind) =>
    kind.staysHere
      ? []
      : receivedRecords.readAll(kind.key).flatMap((before) => readdress(kind, before, addresses)),
  )
  commitChanges(changes, quietly)
  placed.set(clientToken, address)
  followSteps()
  return changes.length > 0
}
