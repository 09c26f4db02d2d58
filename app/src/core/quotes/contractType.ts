import { rolesToOffer } from '@/data/collab'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import { isSameName } from '@/shared/utils/shape'

type ContractType = NonNullable<Quote['contractType']>

const roles = [...rolesToOffer('en'), ...rolesToOffer('de')]
const ofPeople = new Set(['crew', 'perDiem', 'timesheet'])

/** Work, not gear: somebody of the crew with their per diem, days of a timesheet, or a role that somebody typed. */
const isWork = ({ sourceRef, timeEntryIds, gearRef, description = '' }: QuoteLineItem): boolean =>
  !gearRef &&
  (ofPeople.has(sourceRef?.kind ?? '') ||
    !!timeEntryIds?.length ||
    (!sourceRef && roles.some((role) => isSameName(role, description))))

const isOpen = ({ status = 'draft', numberRequestedAt }: Quote): boolean =>
  status === 'draft' || (status === 'pending' && !numberRequestedAt)

/**
 * What a quote is. Until somebody chooses, a draft is what its lines are; a sent one without a choice is a rental, as its
 * customer has read it.
 */
export function contractTypeOf(quote: Quote): ContractType {
  const { contractType, lineItems = [] } = quote
  if (contractType) return contractType
  const sold = lineItems.filter(({ kind }) => kind !== 'freetext' && kind !== 'subtotal')
  if (!isOpen(quote) || !sold.some(isWork)) return 'mietvertrag'
  return sold.every(isWork) ? 'werkvertrag' : 'mixed'
}

/** The quote with what it is written down, as its hash holds that: before it is signed or gets its number, never later. */
export const withContractType = (quote: Quote): Quote =>
  isOpen(quote) ? { ...quote, contractType: contractTypeOf(quote) } : quote

/** The quote before its signature goes: a type that only its lines had proposed follows them again. */
export const withoutProposedType = (quote: Quote): Quote =>
  isOpen(quote) && quote.signatureEnvelope?.isTypeProposed ? { ...quote, contractType: undefined } : quote
