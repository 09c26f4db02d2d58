import { needBackendClient } from '@/data/backendClient'
import type { Changes } from '@/data/changes'
import {
  mapOffloadRow,
  mapSessionRow,
  offloadRowOf,
  sessionRowOf,
  validateOffload,
} from '@/data/data-management'
import {
  type Row,
  removeRows,
  type TransferTable,
  writeRows,
} from '@/data/data-management/services/transferRows'
import { type Offload, offloads } from '@/data/records/offloads'
import { type TransferSession, transferSessions } from '@/data/records/transferSessions'
import { receivedRecords } from '../records'

/** How each of the two kinds travels: they have tables of their own, which the server fills too. */
const ways = {
  [offloads.key]: { table: 'offloads', toRow: (record: object) => offloadRowOf(record as Offload) },
  [transferSessions.key]: {
    table: 'transfer_sessions',
    toRow: (record: object) => sessionRowOf(record as TransferSession),
  },
} as const satisfies Record<string, { table: TransferTable; toRow: (record: object) => Row }>

export const travellingKinds: readonly string[] = Object.keys(ways)

type Stored = { id: string; updatedAt?: string }

const isNews = (before: Stored, after: Stored) => (before.updatedAt ?? '') < (after.updatedAt ?? '')

/** The later edit stands, whichever arrives last. */
function apply(key: string, after: Stored) {
  const before = receivedRecords.read(key, after.id) as Stored | undefined
  if (before && !isNews(before, after)) return
  const changes: Changes = [{ key, id: after.id, ...(before && { before }), after }]
  receivedRecords.commit(changes)
}

export function applyRemoteOffload(offload: Offload): void {
  if (validateOffload(offload)) return
  const key = offloads.key
  const before = receivedRecords.read(key, offload.id) as Offload | undefined
  // Who tells how far a copy has come may not know its card. The server's word on that is the same for all devices.
  const cardId = offload.cardId ?? before?.cardId
  const known = before && !isNews(before, offload) ? before : offload
  if (known === before && cardId === before.cardId) return
  const after: Offload = cardId === known.cardId ? known : { ...known, cardId }
  receivedRecords.commit([{ key, id: offload.id, ...(before && { before }), after }])
}

/** A row of either table, as the server sends it. */
export function applyTransferRow(table: TransferTable, row: unknown): void {
  if (table === 'offloads') {
    const offload = mapOffloadRow(row)
    if (offload) applyRemoteOffload(offload)
  } else {
    const session = mapSessionRow(row)
    if (session) apply(transferSessions.key, session)
  }
}

/** Sends records as they stand now; those that are gone for good leave the server too. */
export async function sendTransfers(key: string, ids: readonly string[]): Promise<void> {
  const way = ways[key]
  if (!way) return
  const client = await needBackendClient()
  const records = ids.map((id) => receivedRecords.read(key, id))
  const rows = records.flatMap((record): Row[] => (record ? [way.toRow(record)] : []))
  await writeRows(client, way.table, rows)
  await removeRows(
    client,
    way.table,
    ids.filter((_, index) => !records[index]),
  )
}
