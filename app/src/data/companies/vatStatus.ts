/** Each says itself how it was before: older versions change `isSmallBusiness` alone. */
export interface VatChange {
  /** The first day of the new way, such as "2027-01-01". */
  day: string
  wasSmallBusiness: boolean
}

/** Whether a business charges VAT, now and before. */
export interface VatStatus {
  /** A small business charges no VAT, and gets none back. So it is since the last change. */
  isSmallBusiness?: boolean | undefined
  vatChanges?: readonly VatChange[] | undefined
  /** The country whose VAT it charges and gets back, in two letters; missing for Germany. */
  country?: string | undefined
}

/** Whether a business charged no VAT on a day. What it does later changes no older receipt. */
export function isSmallOn({ isSmallBusiness = false, vatChanges = [] }: VatStatus, day: string): boolean {
  const later = vatChanges.filter((change) => change.day > day)
  const [next] = later.sort((one, other) => one.day.localeCompare(other.day))
  return next?.wasSmallBusiness ?? isSmallBusiness
}

/** An invoice or a quote with the days of the work, or a receipt. */
export interface TaxedPaper {
  leistungsdatumStart?: string | null | undefined
  leistungsdatumEnd?: string | null | undefined
  occurredAt?: string | null | undefined
}

/** Whether there is VAT depends on the day on which work is done, or something is bought. */
export const taxDayOf = ({
  leistungsdatumStart,
  leistungsdatumEnd,
  occurredAt,
}: TaxedPaper = {}): string | undefined =>
  (leistungsdatumEnd || leistungsdatumStart || occurredAt)?.slice(0, 10)

/** Since when it is as it is now, and what changed before. An older version may have taken the last change back. */
export function readVatChanges({ isSmallBusiness = false, vatChanges = [] }: VatStatus) {
  const last = vatChanges.at(-1)
  if (!last || last.wasSmallBusiness === isSmallBusiness) return { since: '', earlier: vatChanges }
  return { since: last.day, earlier: vatChanges.filter(({ day }) => day < last.day) }
}
