import { namesWork } from '@/data/collab/namesWork'
import { sellsPeople } from '@/data/quotes'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import { nameKey } from '@/shared/utils/shape'

type ContractType = NonNullable<Quote['contractType']>

/** Work, not gear: somebody of the crew with their per diem, days of a timesheet, or a role or hours that somebody typed. */
const isWork = (line: QuoteLineItem): boolean => {
  const { sourceRef, gearRef, unit, description = '' } = line
  return !gearRef && (sellsPeople(line) || (!sourceRef && (unit === 'hour' || namesWork(description))))
}

/** A "travel case", a "flight case" and a "Reisestativ" are gear. */
const journeyWords = [
  /^((an|ab|rück)?(reise|fahrt)(en|tage?|zeit)?|(reise|fahrt)(kosten|pauschale)|kilometer(geld|pauschale)?|km)(\s|,|$)/,
  /^(hotel(kosten)?|übernachtung(en|skosten)?|unterkunft|spesen|verpflegung(spauschale|smehraufwand)?)(\s|,|$)/,
  /^(travel( (days?|costs?|expenses?|time))?|mileage|accommodation|expenses|per diems?|parking|flights?)(,|$)/,
]

/** Journeys and nights come with people and with gear alike, and don't say which of both is sold. */
const isJourney = ({ sourceRef, gearRef, description }: QuoteLineItem): boolean =>
  !sourceRef && !gearRef && journeyWords.some((words) => words.test(nameKey(description)))

const isOpen = ({ status = 'draft', numberRequestedAt }: Quote): boolean =>
  status === 'draft' || (status === 'pending' && !numberRequestedAt)

/** What the lines of a quote propose. */
function typeOfLines({ lineItems = [] }: Quote): ContractType {
  const sold = lineItems.filter(
    (line) => line.kind !== 'freetext' && line.kind !== 'subtotal' && !isJourney(line),
  )
  if (!sold.some(isWork)) return 'mietvertrag'
  return sold.every(isWork) ? 'werkvertrag' : 'mixed'
}

/**
 * What a quote is. Until somebody chooses, a draft is what its lines are; a sent one without a choice is a rental, as its
 * customer has read it.
 */
export const contractTypeOf = (quote: Quote): ContractType =>
  quote.contractType ?? (isOpen(quote) ? typeOfLines(quote) : 'mietvertrag')

/** The quote with what it is written down, as its hash holds that: before it is signed or gets its number, never later. */
export const withContractType = (quote: Quote): Quote =>
  isOpen(quote) ? { ...quote, contractType: contractTypeOf(quote) } : quote

/**
 * The quote as others begin with it. One that was sent has its type written down, whoever chose it: where that is what
 * its lines propose, new lines may propose another.
 */
export const withFreeType = (quote: Quote): Quote =>
  quote.contractType === typeOfLines(quote) ? { ...quote, contractType: undefined } : quote

/** The quote before its signature goes: a type that only its lines had proposed follows them again. */
export const withoutProposedType = (quote: Quote): Quote =>
  isOpen(quote) && quote.signatureEnvelope?.isTypeProposed ? { ...quote, contractType: undefined } : quote
