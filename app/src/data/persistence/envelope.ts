import type { AppState, OpenRecord } from '@/types'

const envelopeVersion = 1

/** Wraps the state wherever it is written as one value. */
export interface StorageEnvelope {
  kelvoraEnvelope: typeof envelopeVersion
  payload: unknown
  /** Time of the change that this copy captures, in milliseconds since the epoch. */
  revision: number
  writtenAt: number
}

export interface UnwrappedEnvelope {
  payload: AppState | null
  revision: number | null
  writtenAt: number | null
  envelopeVersion: number | null
}

export const wrapInEnvelope = (
  payload: unknown,
  revision: number,
  writtenAt = Date.now(),
): StorageEnvelope => ({
  kelvoraEnvelope: envelopeVersion,
  payload,
  revision,
  writtenAt,
})

const numberOrNull = (value: unknown) => (typeof value === 'number' ? value : null)

/** Reads an envelope, or a bare state from before there were envelopes. */
export function unwrapStorageEnvelope(value: unknown): UnwrappedEnvelope {
  if (typeof value !== 'object' || value === null)
    return { payload: null, revision: null, writtenAt: null, envelopeVersion: null }
  const record = value as OpenRecord
  if (record.kelvoraEnvelope === envelopeVersion) {
    const isObject = typeof record.payload === 'object' && record.payload !== null
    return {
      payload: isObject ? (record.payload as AppState) : null,
      revision: numberOrNull(record.revision),
      writtenAt: numberOrNull(record.writtenAt),
      envelopeVersion,
    }
  }
  const saved = typeof record.lastSaved === 'string' ? Date.parse(record.lastSaved) : Number.NaN
  const time = Number.isFinite(saved) ? saved : null
  return { payload: record as AppState, revision: time, writtenAt: time, envelopeVersion: null }
}
