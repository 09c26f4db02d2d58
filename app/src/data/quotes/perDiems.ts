import type { OfferedLine } from '@common/sales/quotes'
import type { Quote, QuoteCrewLine, QuoteLineItem } from '@/data/records/customerQuotes'
import { generateId } from '@/shared/utils/generateId'

/** The link by which a per diem knows its person. Lines of older quotes have none. */
const kind = 'perDiem'

/**
 * Whether a line pays for somebody's meals. Older quotes that were made from a project name a timesheet instead, mostly that of
 * the writer. What that has sold beside them names its days.
 */
export const isPerDiemOf =
  ({ id, isMe }: Pick<QuoteCrewLine, 'id' | 'isMe'>) =>
  ({ sourceRef, timeEntryIds }: QuoteLineItem): boolean =>
    sourceRef?.kind === 'timesheet'
      ? !!isMe && !timeEntryIds
      : sourceRef?.kind === kind && sourceRef.id === id

export const hasPerDiem = ({ lineItems = [] }: Pick<Quote, 'lineItems'>, crew: QuoteCrewLine): boolean =>
  lineItems.some(isPerDiemOf(crew))

/** Whether somebody's meals stand on the quote for nothing, as they begin where no official rate is known. */
export const isPerDiemFree = ({ lineItems = [] }: Pick<Quote, 'lineItems'>, crew: QuoteCrewLine): boolean =>
  lineItems.some((line) => isPerDiemOf(crew)(line) && !line.unitPrice)

const workOf = (
  lines: readonly QuoteLineItem[],
  { id }: Pick<QuoteCrewLine, 'id'>,
): QuoteLineItem | undefined =>
  lines.find(({ sourceRef }) => sourceRef?.kind === 'crew' && sourceRef.id === id)

/** What the customer pays in VAT for the work of somebody who stands on the quote. Their meals are a part of it. */
const taxRateOfWork = (lines: readonly QuoteLineItem[], crew: QuoteCrewLine): number | undefined =>
  workOf(lines, crew)?.taxRate

const isChoice = (line: QuoteLineItem | undefined): boolean =>
  line?.kind === 'optional' || line?.kind === 'alternative'

/** Whoever leaves out somebody whom they may add, or chooses another person, pays for no meals of theirs. */
const kindOfWork = (lines: readonly QuoteLineItem[], crew: QuoteCrewLine): 'regular' | 'optional' =>
  isChoice(workOf(lines, crew)) ? 'optional' : 'regular'

/** The lines as a customer chooses from them: whoever takes somebody takes their meals. */
export const linesToChoose = (lines: readonly QuoteLineItem[] = []): (QuoteLineItem & OfferedLine)[] =>
  lines.map((line) => {
    const { kind: part, sourceRef } = line
    const work = part === 'optional' && sourceRef?.kind === kind ? workOf(lines, sourceRef) : undefined
    return work && isChoice(work) ? { ...line, comesWithId: work.id } : line
  })

const nameOf = ({ language }: Pick<Quote, 'language'>, { role }: QuoteCrewLine): string =>
  [language === 'en' ? 'Per diem' : 'Spesen', role?.trim()].filter(Boolean).join(', ')

/** Adds what somebody gets for meals, or takes it off the quote. `taxRate` is for work that isn't on it. */
export function togglePerDiem(
  quote: Quote,
  crew: QuoteCrewLine,
  { taxRate, rate }: { taxRate: number; rate: number },
): QuoteLineItem[] {
  const { lineItems = [] } = quote
  if (hasPerDiem(quote, crew)) return lineItems.filter((line) => !isPerDiemOf(crew)(line))
  return [
    ...lineItems,
    {
      id: generateId(),
      ord: lineItems.length + 1,
      kind: kindOfWork(lineItems, crew),
      description: nameOf(quote, crew),
      quantity: crew.days ?? 1,
      unit: 'Tag',
      unitPrice: rate,
      taxRate: taxRateOfWork(lineItems, crew) ?? taxRate,
      sourceRef: { kind, id: crew.id },
    },
  ]
}

/** Per diems follow days, role and VAT of their person, and whether they are an option, but for what somebody has written there. */
export function perDiemsAfterCrew(
  lines: readonly QuoteLineItem[],
  quote: Pick<Quote, 'language' | 'crewLines' | 'lineItems'>,
  crewLines: readonly QuoteCrewLine[],
): QuoteLineItem[] {
  return lines.map((line) => {
    const now = crewLines.find((crew) => isPerDiemOf(crew)(line))
    const before = now && quote.crewLines?.find(({ id }) => id === now.id)
    if (!before) return line
    const taxBefore = taxRateOfWork(quote.lineItems ?? [], before)
    const taxRate = line.taxRate === taxBefore ? taxRateOfWork(lines, now) : undefined
    const kind = kindOfWork(lines, now)
    const isOfKind = line.kind === kindOfWork(quote.lineItems ?? [], before)
    const isSame = before === now && (!isOfKind || line.kind === kind)
    if (isSame && (taxRate === undefined || taxRate === taxBefore)) return line
    return {
      ...line,
      ...(isOfKind && { kind }),
      ...(taxRate !== undefined && { taxRate }),
      ...(line.quantity === before.days && { quantity: now.days ?? 0 }),
      ...(line.description === nameOf(quote, before) && { description: nameOf(quote, now) }),
    }
  })
}

/** The per diem that the terms name: by its link, and on older quotes by its words. */
export const namedPerDiem = ({ lineItems = [] }: Quote, crew: QuoteCrewLine | undefined) =>
  (crew && lineItems.find(isPerDiemOf(crew))) ??
  lineItems.find(({ sourceRef }) => sourceRef?.kind === kind) ??
  lineItems.find(({ description = '' }) => /spesen|per diem/i.test(description))

/** What people from outside get for meals, as planned. */
export const plannedPerDiems = ({ lineItems = [], crewLines = [] }: Quote): number =>
  crewLines.reduce((sum, crew) => {
    const line = crew.isMe ? undefined : lineItems.find(isPerDiemOf(crew))
    return sum + (line?.unitPrice ?? 0) * (line?.quantity ?? 0)
  }, 0)
