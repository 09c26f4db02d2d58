import { generateId } from '@/shared/utils/generateId'
import { isRecord, nowIso } from '@/shared/utils/plain'
import {
  exactly,
  list,
  mapList,
  mapRecords,
  numberOrNull,
  oneOf,
  text,
  textOrNull,
  trimmedText,
  withFields,
  withNames,
  withRowIds,
} from '@/shared/utils/shape'
import type { OpenRecord } from '@/types'

type Normalizer<T> = (value: unknown) => T | null

/** Builds a record from a stored one; null drops it from its list. */
const normalizer =
  <T extends object>(build: (stored: OpenRecord) => T | null): Normalizer<T> =>
  (value) => {
    const built = isRecord(value) ? build(value) : null
    return built && exactly(value, built)
  }

const idOf = (stored: OpenRecord) => text(stored.id) || generateId()
const timeOf = (value: unknown) => text(value) || nowIso()
const amountOf = (value: unknown) => {
  const amount = numberOrNull(value)
  return amount !== null && amount >= 0 ? amount : null
}

export interface InsurancePolicy {
  id: string
  provider: string
  policy_number: string
  coverage_amount: number | null
  annual_premium: number | null
  policy_type: 'all-risk' | 'transit' | 'studio' | 'third-party-liability' | 'other'
  expiry_date: string | null
  notes: string
  created_at: string
  updated_at: string
}

export const normalizeInsurancePolicy = normalizer<InsurancePolicy>((stored) => {
  const provider = trimmedText(stored.provider)
  const policyNumber = trimmedText(stored.policy_number)
  if (!provider && !policyNumber) return null
  return {
    id: idOf(stored),
    provider,
    policy_number: policyNumber,
    coverage_amount: amountOf(stored.coverage_amount),
    annual_premium: amountOf(stored.annual_premium),
    policy_type: oneOf(
      stored.policy_type,
      ['all-risk', 'transit', 'studio', 'third-party-liability', 'other'],
      'other',
    ),
    expiry_date: textOrNull(stored.expiry_date),
    notes: trimmedText(stored.notes),
    created_at: timeOf(stored.created_at),
    updated_at: timeOf(stored.updated_at),
  }
})

const compact = <T>(value: unknown, normalize: Normalizer<T>): T[] =>
  list(value)
    .map(normalize)
    .filter((entry) => entry !== null)

/** The policies of an item; an older single policy keeps the id "legacy", so that reading it twice gives one. */
export function normalizeInsurancePolicies(item: unknown): InsurancePolicy[] {
  if (!isRecord(item)) return []
  const policies = compact(item.insurance_policies, normalizeInsurancePolicy)
  const { insurance } = item
  if (policies.length || !isRecord(insurance)) return policies
  return compact(
    [
      {
        id: 'legacy',
        provider: insurance.provider,
        policy_number: insurance.policyNumber,
        coverage_amount: insurance.coverage,
        policy_type: 'all-risk',
        expiry_date: insurance.expiryDate,
      },
    ],
    normalizeInsurancePolicy,
  )
}

export const MAINTENANCE_TYPES = [
  'cleaning',
  'inspection',
  'service',
  'repair',
  'calibration',
  'other',
] as const

export const INTERVAL_UNITS = ['days', 'weeks', 'months', 'years'] as const

export interface MaintenanceEntry {
  id: string
  type: (typeof MAINTENANCE_TYPES)[number]
  /** The day; null where the repair of the data set aside what was no date. */
  due_date: string | null
  _invalid_date?: string
  notes: string
  completed: boolean
  completed_at: string | null
  created_at: string
  recurring?: boolean
  interval_value?: number | null
  interval_unit?: (typeof INTERVAL_UNITS)[number] | null
}

export const normalizeMaintenanceEntry = normalizer<MaintenanceEntry>((stored) => {
  const dueDate = text(stored.due_date)
  if (!dueDate) return null
  const interval = numberOrNull(stored.interval_value)
  const isRecurring = ['recurring', 'interval_value', 'interval_unit'].some((field) => field in stored)
  return {
    id: idOf(stored),
    type: oneOf(stored.type, MAINTENANCE_TYPES, 'other'),
    due_date: dueDate,
    notes: trimmedText(stored.notes),
    completed: Boolean(stored.completed),
    completed_at: stored.completed ? textOrNull(stored.completed_at) : null,
    created_at: timeOf(stored.created_at),
    ...(isRecurring && {
      recurring: Boolean(stored.recurring),
      interval_value: interval !== null && interval > 0 ? interval : null,
      interval_unit: INTERVAL_UNITS.find((unit) => unit === stored.interval_unit) ?? null,
    }),
  }
})

export interface GearComponentPhoto {
  id: string
  /** An address in the cloud, or a place on this device: "{OPFS}:images/…". */
  url: string
  caption: string | null
  uploaded_at: string
  /** Marks a picture that waits to be uploaded. */
  pendingClientToken?: string
  pendingBlobKey?: string
}

export interface GearComponent {
  id: string
  name: string
  quantity: number
  photos: GearComponentPhoto[]
  /** Another owned item that serves as this part. */
  owned_gear_id?: string
}

const mostPhotos = 5

function photosOf(value: unknown): GearComponentPhoto[] {
  const photos = list<GearComponentPhoto>(value)
  return photos.length <= mostPhotos && photos.every(isRecord)
    ? photos
    : photos.filter(isRecord).slice(0, mostPhotos)
}

function wholeQuantity(value: unknown): number {
  const number = typeof value === 'string' && value.trim() ? Number(value) : numberOrNull(value)
  return number !== null && Number.isFinite(number) ? Math.max(Math.trunc(number), 1) : 1
}

export const normalizeGearComponent = normalizer<GearComponent>((stored) => {
  const name = trimmedText(stored.name)
  const ownedGearId = trimmedText(stored.owned_gear_id)
  if (!name) return null
  return {
    id: idOf(stored),
    name,
    quantity: wholeQuantity(stored.quantity),
    photos: photosOf(stored.photos),
    ...(ownedGearId && { owned_gear_id: ownedGearId }),
  }
})

export interface WearLogEntry {
  id: string
  date: string
  severity: 'minor' | 'moderate' | 'severe'
  description: string
  /** The part's id; null means the whole item. */
  componentId: string | null
  /** What the part was called then; it may be renamed or removed since. */
  cachedComponentName?: string
  source?: { kind: 'return' | 'manual'; transactionId?: string; itemId?: string; unitId?: string }
}

const wearSources = ['return', 'manual'] as const
export const wearSeverities = ['minor', 'moderate', 'severe'] as const

function wearSourceOf(value: unknown): WearLogEntry['source'] {
  const kind = isRecord(value) ? wearSources.find((known) => known === value.kind) : undefined
  if (!isRecord(value) || !kind) return undefined
  const ids = ['transactionId', 'itemId', 'unitId'].filter((field) => text(value[field]))
  return exactly(value, { kind, ...Object.fromEntries(ids.map((field) => [field, value[field]])) })
}

export const normalizeWearLogEntry = normalizer<WearLogEntry>((stored) => {
  const severity = wearSeverities.find((known) => known === stored.severity)
  const source = wearSourceOf(stored.source)
  if (!severity) return null
  return {
    id: idOf(stored),
    date: timeOf(stored.date),
    severity,
    description: trimmedText(stored.description),
    componentId: textOrNull(stored.componentId),
    ...(text(stored.cachedComponentName) && { cachedComponentName: text(stored.cachedComponentName) }),
    ...(source && { source }),
  }
})

/** Filled in where an entry has none. Whoever reads the same old record has to arrive at the same time. */
const timeFields = ['date', 'created_at'] as const

/**
 * Completes the entries that a record holds. One that its normaliser would drop stays, and so does a value that it
 * cannot read: screens skip them, and the repair in the settings can still mend them.
 */
export function completeEntries<T extends { id: string }>(
  value: unknown,
  normalize: Normalizer<T>,
  { created_at, updated_at }: { created_at?: string; updated_at?: string },
): T[] {
  const entries = withRowIds(mapRecords<OpenRecord & { id: string }>(withNames(value), (entry) => entry))
  return mapList(entries, (entry) => {
    const time = created_at || updated_at
    const times = timeFields.filter((field) => !text(entry[field])).map((field) => [field, time])
    const read = normalize(time ? { ...entry, ...Object.fromEntries(times) } : entry)
    const readable = Object.entries(read ?? {}).filter(([field, part]) => part !== null || !entry[field])
    return withFields(entry, Object.fromEntries(readable))
  }) as unknown as T[]
}
