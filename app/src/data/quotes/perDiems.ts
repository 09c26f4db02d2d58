import type { Quote, QuoteCrewLine, QuoteLineItem } from '@/data/records/customerQuotes'
import { generateId } from '@/shared/utils/generateId'

/** The link by which a per diem knows its person. Lines of timesheets and of older quotes have none. */
const kind = 'perDiem'

const isOf =
  ({ id }: Pick<QuoteCrewLine, 'id'>) =>
  ({ sourceRef }: QuoteLineItem): boolean =>
    sourceRef?.kind === kind && sourceRef.id === id

export const hasPerDiem = ({ lineItems = [] }: Pick<Quote, 'lineItems'>, crew: QuoteCrewLine): boolean =>
  lineItems.some(isOf(crew))

const nameOf = ({ language }: Pick<Quote, 'language'>, { role }: QuoteCrewLine): string =>
  [language === 'en' ? 'Per diem' : 'Spesen', role?.trim()].filter(Boolean).join(', ')

/** Adds what somebody gets for meals, or takes it off the quote. */
export function togglePerDiem(
  quote: Quote,
  crew: QuoteCrewLine,
  { taxRate, rate }: { taxRate: number; rate: number },
): QuoteLineItem[] {
  const { lineItems = [] } = quote
  if (hasPerDiem(quote, crew)) return lineItems.filter((line) => !isOf(crew)(line))
  return [
    ...lineItems,
    {
      id: generateId(),
      ord: lineItems.length + 1,
      kind: 'regular',
      description: nameOf(quote, crew),
      quantity: crew.days ?? 1,
      unit: 'Tag',
      unitPrice: rate,
      taxRate,
      sourceRef: { kind, id: crew.id },
    },
  ]
}

/** Per diems follow days and role of their person, but for what somebody has written there. */
export function perDiemsAfterCrew(
  lines: readonly QuoteLineItem[],
  quote: Pick<Quote, 'language' | 'crewLines'>,
  crewLines: readonly QuoteCrewLine[],
): QuoteLineItem[] {
  return lines.map((line) => {
    const now = crewLines.find((crew) => isOf(crew)(line))
    const before = now && quote.crewLines?.find(({ id }) => id === now.id)
    if (!before || before === now) return line
    return {
      ...line,
      ...(line.quantity === before.days && { quantity: now.days ?? 0 }),
      ...(line.description === nameOf(quote, before) && { description: nameOf(quote, now) }),
    }
  })
}

/** The per diem that the terms name: by its link, and on older quotes by its words. */
export const namedPerDiem = ({ lineItems = [] }: Quote, crew: QuoteCrewLine | undefined) =>
  (crew && lineItems.find(isOf(crew))) ??
  lineItems.find(({ sourceRef }) => sourceRef?.kind === kind) ??
  lineItems.find(({ description = '' }) => /spesen|per diem/i.test(description))

/** What people from outside get for meals, as planned. */
export const plannedPerDiems = ({ lineItems = [], crewLines = [] }: Quote): number =>
  crewLines.reduce((sum, crew) => {
    const line = crew.isMe ? undefined : lineItems.find(isOf(crew))
    return sum + (line?.unitPrice ?? 0) * (line?.quantity ?? 0)
  }, 0)
