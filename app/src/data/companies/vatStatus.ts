/** Whether a business charges VAT, now and before. */
export interface VatStatus {
  /** A small business charges no VAT, and gets none back. So it is since the last change. */
  isSmallBusiness?: boolean | undefined
  /** The days from which it was the other way round, such as "2027-01-01". */
  vatChanges?: readonly string[] | undefined
}

/** Whether a business charged no VAT on a day. What it does later changes no older receipt. */
export function isSmallOn({ isSmallBusiness = false, vatChanges = [] }: VatStatus, day: string): boolean {
  // Two devices may have noted the same change.
  const later = new Set(vatChanges.filter((change) => change > day))
  return later.size % 2 ? !isSmallBusiness : isSmallBusiness
}
