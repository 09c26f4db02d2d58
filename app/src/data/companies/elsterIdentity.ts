import { isRecord } from '@/shared/utils/plain'

/** What the tax office wants to know of a business. */
export interface StoredElsterIdentity {
  priorYearVatLiability?: number | null
  priorYearEuGoodsVolume?: number | null
  hasDauerfristverlaengerung?: boolean
  bundesfinanzamtsnummer?: string | null
  widnr?: string | null
  /** Names the certificate. */
  certKey?: string | null
}

export interface ElsterIdentity extends Required<StoredElsterIdentity> {
  versteuerungsart: 'soll' | 'ist' | null
}

function readNumber(value: unknown): number | null {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : null
}

const readText = (value: unknown): string | null =>
  (typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '') || null

const readers: { [Field in keyof Required<StoredElsterIdentity>]: (value: unknown) => unknown } = {
  priorYearVatLiability: readNumber,
  priorYearEuGoodsVolume: readNumber,
  hasDauerfristverlaengerung: (value) => value === true,
  bundesfinanzamtsnummer: readText,
  widnr: readText,
  certKey: readText,
}

interface Given {
  elsterIdentity?: unknown
  taxationMethod?: unknown
}

export function normalizeElsterIdentity({ elsterIdentity, taxationMethod }: Given): ElsterIdentity {
  const stored = isRecord(elsterIdentity) ? elsterIdentity : {}
  const fields = Object.entries(readers).map(([field, read]) => [field, read(stored[field])])
  return {
    versteuerungsart: taxationMethod === 'soll' || taxationMethod === 'ist' ? taxationMethod : null,
    ...Object.fromEntries(fields),
  }
}

/** Changes only what the patch names. */
export function patchElsterIdentity(
  { elsterIdentity }: Pick<Given, 'elsterIdentity'>,
  patch: object,
): StoredElsterIdentity {
  const given = Object.entries(readers).filter(([field]) => Object.hasOwn(patch, field))
  return {
    ...(isRecord(elsterIdentity) ? elsterIdentity : {}),
    ...Object.fromEntries(
      given.map(([field, read]) => [field, read((patch as Record<string, unknown>)[field])]),
    ),
  }
}
