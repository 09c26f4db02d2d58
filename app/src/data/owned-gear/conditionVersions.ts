import type {
  OwnedGearItem,
  ScratchMarker,
  ScratchSheetVersion,
  ScratchSignatures,
} from '@/data/records/ownedGear'
import { generateId } from '@/shared/utils/generateId'
import { isNumber, isRecord, nowIso } from '@/shared/utils/plain'
import { list, text, textOrNull } from '@/shared/utils/shape'

type Status = ScratchSheetVersion['status']
type Purpose = ScratchSheetVersion['purpose']

/** What was there before, and what somebody has found since. */
export const markerLayers = { baseline: 'baseline', found: 'new' } as const

const mostNotes = 2000
const purposes: readonly Purpose[] = ['baseline', 'pickup_audit', 'return_audit', 'maintenance']

/** A reviewed version stays as it is: the next one takes its place. */
const nextStatuses: Readonly<Record<Status, readonly Status[]>> = {
  draft: ['submitted'],
  submitted: ['approved', 'rejected'],
  approved: [],
  rejected: [],
}

const markersOf = (markers: unknown, layer?: string): ScratchMarker[] =>
  list<ScratchMarker>(markers)
    .filter((marker) => isRecord(marker) && isNumber(marker.x) && isNumber(marker.y))
    .map(({ id, x, y, part, note, layer: own }) => ({
      id: text(id) || generateId(),
      x,
      y,
      part: text(part),
      note: text(note),
      layer: layer ?? (text(own) || markerLayers.baseline),
    }))

const signaturesOf = (signatures: Partial<ScratchSignatures> | null | undefined): ScratchSignatures => ({
  ac: textOrNull(signatures?.ac),
  manager: textOrNull(signatures?.manager),
  renter: textOrNull(signatures?.renter),
})

interface Baseline {
  uid: string
  markers?: readonly ScratchMarker[]
  signatures?: Partial<ScratchSignatures>
  mergedScanDataUrl?: string | null
  mergedScanUrl?: string | null
}

/** The condition that an item is known to have; nobody has to approve it. */
export function createBaselineVersion({
  uid,
  markers = [],
  signatures = {},
  mergedScanDataUrl = null,
  mergedScanUrl = null,
}: Baseline): ScratchSheetVersion {
  if (!text(uid)) throw new Error('createBaselineVersion: uid is required')
  const now = nowIso()
  return {
    id: generateId(),
    createdAt: now,
    createdBy: uid,
    purpose: 'baseline',
    parentVersionId: null,
    transactionId: null,
    markers: markersOf(markers),
    signatures: signaturesOf(signatures),
    mergedScanDataUrl,
    mergedScanUrl,
    status: 'approved',
    reviewedBy: uid,
    reviewedAt: now,
    reviewNotes: null,
  }
}

interface DraftOrigin {
  uid: string
  purpose: Purpose
  /** The sub-rental of an audit. */
  transactionId?: string | null
}

/** A new look at an item, beginning with the marks that it had. */
export function createDraftFrom(
  parent: ScratchSheetVersion | null | undefined,
  { uid, purpose, transactionId = null }: DraftOrigin,
): ScratchSheetVersion {
  if (!text(uid)) throw new Error('createDraftFrom: uid is required')
  if (!purposes.includes(purpose)) throw new Error(`createDraftFrom: invalid purpose "${purpose}"`)
  if (purpose === 'baseline')
    throw new Error('createDraftFrom: use createBaselineVersion for baseline captures')
  return {
    id: generateId(),
    createdAt: nowIso(),
    createdBy: uid,
    purpose,
    parentVersionId: parent?.id ?? null,
    transactionId: transactionId || null,
    markers: markersOf(parent?.markers, markerLayers.baseline),
    signatures: signaturesOf(null),
    mergedScanDataUrl: null,
    mergedScanUrl: null,
    status: 'draft',
    reviewedBy: null,
    reviewedAt: null,
    reviewNotes: null,
  }
}

function checkStep(name: string, version: ScratchSheetVersion, from: Status, to: Status) {
  if (version.status !== from) {
    const what =
      from === 'draft' ? 'submit a draft' : `${to === 'approved' ? 'approve' : 'reject'} a submitted version`
    throw new Error(`${name}: can only ${what} (got status="${version.status}")`)
  }
  if (!nextStatuses[from].includes(to)) throw new Error(`${name}: transition not allowed`)
}

interface Submission {
  renterSignature?: string | null
  managerSignature?: string | null
  markers?: readonly ScratchMarker[]
  /** The scan; null takes it away. */
  mergedScanDataUrl?: string | null
}

export function submitVersion(
  version: ScratchSheetVersion,
  { renterSignature, managerSignature, markers, ...scan }: Submission = {},
): ScratchSheetVersion {
  checkStep('submitVersion', version, 'draft', 'submitted')
  const known = signaturesOf(version.signatures)
  const signatures = {
    ...known,
    manager: managerSignature || known.manager,
    renter: renterSignature || known.renter,
  }
  const { purpose } = version
  const signer = purpose === 'pickup_audit' || purpose === 'return_audit' ? 'renter' : 'manager'
  if (!signatures[signer])
    throw new Error(`submitVersion: ${signer} signature is required to submit a ${purpose}`)
  return {
    ...version,
    status: 'submitted',
    signatures,
    markers: markersOf(markers ?? version.markers),
    mergedScanDataUrl:
      scan.mergedScanDataUrl === undefined ? version.mergedScanDataUrl : scan.mergedScanDataUrl,
    submittedAt: nowIso(),
  }
}

export function approveVersion(version: ScratchSheetVersion, reviewerUid: string): ScratchSheetVersion {
  checkStep('approveVersion', version, 'submitted', 'approved')
  if (!text(reviewerUid)) throw new Error('approveVersion: reviewerUid is required')
  return {
    ...version,
    status: 'approved',
    reviewedBy: reviewerUid,
    reviewedAt: nowIso(),
    reviewNotes: null,
  }
}

export function rejectVersion(
  version: ScratchSheetVersion,
  reviewerUid: string,
  notes: string,
): ScratchSheetVersion {
  checkStep('rejectVersion', version, 'submitted', 'rejected')
  if (!text(reviewerUid)) throw new Error('rejectVersion: reviewerUid is required')
  const reviewNotes = text(notes).trim().slice(0, mostNotes)
  if (!reviewNotes) throw new Error('rejectVersion: notes are required when rejecting')
  return { ...version, status: 'rejected', reviewedBy: reviewerUid, reviewedAt: nowIso(), reviewNotes }
}

export interface MarkerDifference {
  added: ScratchMarker[]
  removed: ScratchMarker[]
  modified: ScratchMarker[]
  unchanged: ScratchMarker[]
}

/** What the later version `b` says otherwise than `a`. */
export function diffVersionMarkers(
  a: Pick<ScratchSheetVersion, 'markers'>,
  b: Pick<ScratchSheetVersion, 'markers'>,
): MarkerDifference {
  const before = a.markers ?? []
  const after = b.markers ?? []
  const known = new Map(before.map((marker) => [marker.id, marker]))
  const kept = new Set(after.map(({ id }) => id))
  const difference: MarkerDifference = { added: [], removed: [], modified: [], unchanged: [] }
  for (const marker of after) {
    const old = known.get(marker.id)
    const isSame =
      old?.x === marker.x &&
      old.y === marker.y &&
      old.part === marker.part &&
      (old.note ?? '') === (marker.note ?? '')
    difference[old ? (isSame ? 'unchanged' : 'modified') : 'added'].push({ ...marker })
  }
  difference.removed = before.filter(({ id }) => !kept.has(id)).map((marker) => ({ ...marker }))
  return difference
}

/** The single sheet of older versions as a baseline; null where it says nothing. */
export function migrateLegacyScratchSheetState(item: OwnedGearItem): ScratchSheetVersion | null {
  const state: unknown = item.scratch_sheet_state
  if (!isRecord(state)) return null
  const diagram = isRecord(state.diagramState) ? state.diagramState : {}
  const markers = markersOf(diagram.markers)
  const { ac, manager } = signaturesOf(isRecord(state.signatures) ? state.signatures : null)
  const scans = {
    mergedScanDataUrl: textOrNull(state.mergedScanDataUrl),
    mergedScanUrl: textOrNull(state.mergedScanUrl),
  }
  if (!markers.length && !ac && !manager && !scans.mergedScanDataUrl && !scans.mergedScanUrl) return null
  const date = item.updated_at || item.created_at || nowIso()
  return {
    ...createBaselineVersion({
      uid: item.user_id || item.owner_id || 'migration',
      markers,
      signatures: { ac, manager },
      ...scans,
    }),
    createdAt: date,
    reviewedAt: date,
  }
}

/** The newest of several; what two devices have added need not stand in order. */
const newest = (versions: readonly ScratchSheetVersion[]) =>
  versions.reduce<ScratchSheetVersion | undefined>(
    (latest, version) => (latest && latest.createdAt > version.createdAt ? latest : version),
    undefined,
  )

/** The condition that both sides accepted last, whatever it was written for. */
export const findBaseline = ({ scratch_sheet_versions = [] }: OwnedGearItem) =>
  newest(scratch_sheet_versions.filter(({ status }) => status === 'approved'))

type Audit = 'pickup_audit' | 'return_audit'

/** The newest sheet that a sub-rental has of an item at one of its ends, whatever became of it. */
export const findAudit = (
  { scratch_sheet_versions = [] }: OwnedGearItem,
  transactionId: string,
  purpose: Audit,
): ScratchSheetVersion | undefined =>
  newest(
    scratch_sheet_versions.filter(
      (version) => version.transactionId === transactionId && version.purpose === purpose,
    ),
  )

/** What a look at an item begins with: at the return that is how it went out, else what both sides accepted last. */
export function findAuditParent(
  item: OwnedGearItem,
  transactionId: string,
  purpose: Audit,
): ScratchSheetVersion | null {
  const pickup = purpose === 'return_audit' ? findAudit(item, transactionId, 'pickup_audit') : undefined
  if (pickup && pickup.status !== 'rejected') return pickup
  return findBaseline(item) ?? migrateLegacyScratchSheetState(item)
}

/**
 * The condition in which an item went out with a sub-rental: by its own sheet, else by what both sides had accepted until
 * then. Later sheets, also of other rentals, say nothing of that day.
 */
export function findDeliverySheet(
  item: OwnedGearItem,
  transactionId: string,
  until = '9999',
): ScratchSheetVersion | undefined {
  const versions = item.scratch_sheet_versions ?? []
  const own = versions.filter(
    ({ createdAt, status, ...version }) =>
      version.transactionId === transactionId &&
      version.purpose === 'pickup_audit' &&
      status !== 'rejected' &&
      createdAt <= until,
  )
  const accepted = versions.filter(
    ({ status, createdAt, reviewedAt, ...version }) =>
      status === 'approved' && version.transactionId !== transactionId && (reviewedAt ?? createdAt) <= until,
  )
  return newest(own) ?? newest(accepted)
}
