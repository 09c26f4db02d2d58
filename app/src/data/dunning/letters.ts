import { roundMoney } from '@common/money'
import type { Invoice, Mahnung } from '@/data/records/invoices'
import { stableId } from '@/shared/utils/stableId'

/** The letters that count. */
const standingLetters = ({ mahnungen = [] }: Invoice): Mahnung[] =>
  mahnungen.filter(({ withdrawn }) => !withdrawn)

/** The last one that was not withdrawn. */
export const lastLetterOf = (invoice: Invoice): Mahnung | undefined =>
  standingLetters(invoice).reduce<Mahnung | undefined>(
    (last, letter) => (last && last.stage > letter.stage ? last : letter),
    undefined,
  )

/** -1 without a letter. Older invoices have only the count. */
export const stageOf = (invoice: Invoice): number =>
  invoice.mahnungen?.length ? (lastLetterOf(invoice)?.stage ?? -1) : (invoice.dunningStage ?? 0) - 1

/** The flat fee of an earlier letter, which remains due though no later one adds it again. */
export const claimedFlatFee = (invoice: Invoice): number =>
  standingLetters(invoice).find(({ verzugspauschale }) => verzugspauschale)?.verzugspauschale ?? 0

/** What earlier letters have claimed and nobody has paid. Their interest is a part of what a later one counts anew. */
export const earlierFeesOf = (invoice: Invoice): number =>
  roundMoney(
    standingLetters(invoice).reduce(
      (sum, { mahngebuehr = 0, verzugspauschale = 0 }) => sum + mahngebuehr + verzugspauschale,
      0,
    ),
  )

/** What a customer owes beyond the invoice itself, as the last letter says it. */
export function demandedFees(invoice: Invoice): number {
  const last: Partial<Mahnung> = lastLetterOf(invoice) ?? {}
  const { mahngebuehr = 0, verzugszinsen = 0, verzugspauschale = 0, earlierFees } = last
  // Letters from before these fees were added up name the flat fee of an earlier one below their total.
  const others = earlierFees === undefined ? claimedFlatFee(invoice) : verzugspauschale + earlierFees
  return roundMoney(mahngebuehr + verzugszinsen + others)
}

/** An invoice with these letters; its stage and flat fee follow from them. */
const withLetters = (invoice: Invoice, mahnungen: Mahnung[]): Invoice => {
  const next = { ...invoice, mahnungen }
  return { ...next, dunningStage: stageOf(next) + 1, verzugspauschaleClaimed: claimedFlatFee(next) > 0 }
}

/** Money came in since it was written, or was taken back: it names a sum that nobody owes. */
export const namesOldSum = ({ grossOutstanding }: Mahnung, openAmount: number): boolean =>
  grossOutstanding !== undefined && grossOutstanding !== openAmount

/** The customer has it: whoever sends it again sends a copy. */
export const hasLeft = ({ messageId, sentByHandAt, recipients = [] }: Mahnung): boolean =>
  !!messageId || !!sentByHandAt || recipients.length > 0

/** Two devices that write the same letter give it one id. After a withdrawal the stage gets a new one. */
export const letterIdOf = ({ id, mahnungen = [] }: Invoice, stage: number): string => {
  const withdrawn = mahnungen.filter((letter) => letter.withdrawn).map((letter) => letter.id)
  return stableId(JSON.stringify([id, stage, withdrawn.toSorted()]))
}

/** Adds each letter once: a second device adds nothing. */
export const addLetter = (invoice: Invoice, letter: Mahnung): Invoice =>
  invoice.mahnungen?.some(({ id }) => id === letter.id)
    ? invoice
    : withLetters(invoice, [...(invoice.mahnungen ?? []), letter])

/** Takes back the last letter. What earlier ones claimed stays claimed. */
export function withdrawLastLetter(
  invoice: Invoice,
  withdrawal: Pick<Mahnung, 'withdrawnAt' | 'withdrawalReason' | 'withdrawalByUid'>,
): Invoice {
  const last = lastLetterOf(invoice)
  if (!last) return invoice
  const mahnungen = (invoice.mahnungen ?? []).map((letter) =>
    letter === last ? { ...letter, ...withdrawal, withdrawn: true } : letter,
  )
  return withLetters(invoice, mahnungen)
}
