import type { Issuer } from '@/data/companies'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { companyOf, getIssuer, useIssuer } from '../companies'

type Owned = Pick<RentalTransaction, 'companyId'>

/** Sub-rentals from before they said whose they are belong to whichever books are open. */
const ownerOf = (rental: Owned) => {
  const company = rental.companyId ? companyOf(rental) : undefined
  return company && { companyId: company.id }
}

/** The business that lends the gear of a sub-rental, as its papers name it. */
export const lenderOf = (rental: Owned): Issuer => getIssuer(ownerOf(rental))

export const useLender = (rental: Owned): Issuer => useIssuer(ownerOf(rental))
