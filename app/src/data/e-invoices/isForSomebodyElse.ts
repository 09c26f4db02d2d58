const bare = (id: string) => id.replace(/[^0-9a-z]/gi, '').toUpperCase()

export const isSameVatId = (one: string | null | undefined, other: string | null | undefined): boolean =>
  !!one && !!other && bare(one) === bare(other)

/** Whether an invoice names another buyer than the business that books it: only the one named gets its VAT back. */
export const isForSomebodyElse = (
  buyerVatId: string | null | undefined,
  ownVatId: string | null | undefined,
): boolean => !!buyerVatId && !!ownVatId && !isSameVatId(buyerVatId, ownVatId)
