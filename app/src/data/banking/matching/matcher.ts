import { roundMoney } from '@common/money'
import type { BankTransaction } from '@/data/records/bankTransactions'
import {
  asPaidIn,
  isPaidEarly,
  type MatchCandidate,
  type OpenDocuments,
  oncePerDocument,
  openAmount,
  readCandidates,
  type ScoredCandidate,
  shareOf,
  withIban,
} from './candidates'
import { isNearAmount, nameWords, numberKeys, numbersIn } from './criteria'
import { goesWith } from './rankCandidates'
import { autoLinkThreshold, type MatchWeights, referenceIn, scored, suggestionFloor } from './scoreMatch'

export interface BestMatch extends ScoredCandidate {
  kind: 'invoice' | 'expense'
}

type Target = Pick<BestMatch, 'id' | 'kind' | 'paidOn' | 'currency'>

/** What was paid by hand stands beside what is still open. */
const keyOf = ({ kind, id, paidOn = '' }: Target) => `${kind} ${id} ${paidOn}`

interface Entry {
  kind: BestMatch['kind']
  candidate: MatchCandidate
}

interface Place {
  open: number
  /** What is open in the currency of a bill that counts in euros. */
  original?: { currency: string; open: number }
  /** What is open by the exchange rate, for payments in euros. Many fit by chance, so the customer counts too. */
  converted?: { open: number; names: readonly string[] }
  /** The drawers that hold the document, one for each currency in which it may be paid. */
  drawers: readonly string[]
  /** How the document's number may stand in a text. */
  keys: readonly string[]
}

const places = new WeakMap<MatchCandidate, Place>()

// Each drawer is wider than what counts as near, so two neighbours hold all that may fit.
const drawerOf = (amount: number, isConverted?: boolean) =>
  Math.floor(Math.log(Math.max(0.01, Math.abs(amount))) / Math.log(isConverted ? 1.06 : 1.01))

/** Where a document is filed. Reading that of thousands takes a while, and it stays the same as long as they do. */
function placeOf(candidate: MatchCandidate): Place {
  const known = places.get(candidate)
  if (known) return known
  const open = openAmount(candidate)
  const inEuros = asPaidIn({ currency: 'EUR' }, candidate)
  const converted = inEuros.isConverted && {
    open: openAmount(inEuros),
    names: nameWords(candidate.customerName),
  }
  const { currency } = candidate.original ?? {}
  const original = currency && { currency, open: openAmount(asPaidIn({ currency }, candidate)) }
  const place: Place = {
    open,
    keys: numberKeys(candidate.number),
    ...(converted && { converted }),
    ...(original && { original }),
    drawers: [
      `${candidate.currency} ${drawerOf(open)}`,
      ...(candidate.early ? [`${candidate.currency} ${drawerOf(candidate.early.amount)}`] : []),
      ...(original ? [`${currency} ${drawerOf(original.open)}`] : []),
      ...(converted ? [`converted ${drawerOf(converted.open, true)}`] : []),
    ],
  }
  places.set(candidate, place)
  return place
}

const openIn = ({ currency }: BankTransaction, { open, original }: Place) =>
  original?.currency === currency ? original.open : open

/** Reads what `createMatcher` needs to know of each document, with pauses: it is then made in a moment. */
export function* readDocuments({ invoices, expenses }: OpenDocuments): Generator<void> {
  const one = (documents: Partial<OpenDocuments>) => {
    const found = readCandidates({ invoices: [], expenses: [], ...documents })
    for (const candidate of [...found.invoices, ...found.expenses]) placeOf(candidate)
  }
  for (const invoice of invoices) yield one({ invoices: [invoice] })
  for (const expense of expenses) yield one({ expenses: [expense] })
}

/**
 * Finds the best document for each of thousands of payments. Only those with nearly the same amount, or whose number
 * stands in the text, can be good enough: nobody compares all with all.
 */
export function createMatcher(documents: OpenDocuments, weights?: Partial<MatchWeights>) {
  const open = readCandidates(documents)
  const entries: Entry[] = [
    ...open.invoices.map((candidate): Entry => ({ kind: 'invoice', candidate })),
    ...open.expenses.map((candidate): Entry => ({ kind: 'expense', candidate })),
  ].filter(({ candidate }) => placeOf(candidate).open !== 0)
  const amounts = new Map<string, Set<Entry>>()
  const numbers = new Map<string, Entry[]>()
  const file = (entry: Entry) => {
    for (const drawer of placeOf(entry.candidate).drawers) {
      const filed = amounts.get(drawer)
      if (filed) filed.add(entry)
      else amounts.set(drawer, new Set([entry]))
    }
  }
  for (const entry of entries) {
    if (!entry.candidate.isRefund) file(entry)
    for (const key of placeOf(entry.candidate).keys) {
      const same = numbers.get(key)
      if (same) same.push(entry)
      else numbers.set(key, [entry])
    }
  }

  /** The best first. */
  function find(line: BankTransaction): BestMatch[] {
    const near = new Set(numbersIn(referenceIn(line)).flatMap((key) => numbers.get(key) ?? []))
    const drawer = drawerOf(line.amount)
    const wide = drawerOf(line.amount, true)
    const payer = new Set(nameWords(line.counterparty || line.purposeText))
    for (const step of [-1, 0, 1]) {
      for (const entry of amounts.get(`${line.currency} ${drawer + step}`) ?? []) {
        const isNear = isNearAmount(line.amount, openIn(line, placeOf(entry.candidate)))
        if (isNear || isPaidEarly(line, entry.candidate)) near.add(entry)
      }
      for (const entry of (line.currency === 'EUR' && amounts.get(`converted ${wide + step}`)) || []) {
        const { open = 0, names = [] } = placeOf(entry.candidate).converted ?? {}
        if (names.some((name) => payer.has(name)) && isNearAmount(line.amount, open, true)) near.add(entry)
      }
    }
    const best = [...near]
      .filter(({ kind, candidate }) => placeOf(candidate).open && goesWith(line, kind, candidate))
      .map(({ kind, candidate }) => ({
        ...scored(line, withIban(candidate, documents.knownIbans), weights),
        kind,
      }))
      .sort(
        (one, other) =>
          other.matchScore - one.matchScore ||
          Number(one.kind === 'expense') - Number(other.kind === 'expense'),
      )
    return oncePerDocument(best)
  }

  let byKey: ReadonlyMap<string, Entry> | undefined
  return {
    find,
    /** What was settled by one payment is not open for the next. */
    settle(document: Target, amount: number): void {
      byKey ??= new Map(
        entries.toReversed().map((entry) => [keyOf({ ...entry.candidate, kind: entry.kind }), entry]),
      )
      const entry = byKey.get(keyOf(document))
      if (!entry) return
      for (const drawer of placeOf(entry.candidate).drawers) amounts.get(drawer)?.delete(entry)
      const { candidate } = entry
      // Only what settles a document is linked by itself, so nothing is left where the rate makes it seem so.
      const paid = document.currency === candidate.currency ? amount : openAmount(candidate)
      entry.candidate = { ...candidate, paidAmount: roundMoney(candidate.paidAmount + paid) }
      file(entry)
    },
  }
}

export interface LinkProposal {
  tx_id: string
  entity_type: BestMatch['kind']
  entity_id: string
  allocated_amount: number
  match_score: number
  match_reasons: ScoredCandidate['matchReasons']
  tx_label: string
  entity_label: string
}

export interface Proposals {
  /** The proposed links in the order of the payments, one for each at most. */
  links: LinkProposal[]
  /** Payments for which there is a document, but none that is sure. */
  suggested: string[]
}

interface Options {
  threshold?: number
  weights?: Partial<MatchWeights>
}

const toProposal = (line: BankTransaction, match: BestMatch): LinkProposal => ({
  tx_id: line.id,
  entity_type: match.kind,
  entity_id: match.id,
  allocated_amount: shareOf(match, Math.abs(Number(line.amount) || 0)).share,
  match_score: match.matchScore,
  match_reasons: match.matchReasons,
  tx_label: line.purposeText || line.counterparty || line.id,
  entity_label: [match.number || match.id, match.customerName].filter(Boolean).join(' · '),
})

interface Pair {
  line: BankTransaction
  match: BestMatch
  /** How many links there were when it was scored. */
  seen: number
}

function queue(waiting: Pair[], pair: Pair): void {
  const place = waiting.findIndex(({ match }) => match.matchScore < pair.match.matchScore)
  waiting.splice(place < 0 ? waiting.length : place, 0, pair)
}

/**
 * Finds what belongs together. The surest pair goes first; payments that wanted the same document then look for another
 * one, so that none is paid twice.
 */
export function* proposeAutoLinks(
  lines: readonly BankTransaction[],
  documents: OpenDocuments,
  { threshold = autoLinkThreshold, weights }: Options = {},
): Generator<void, Proposals> {
  yield* readDocuments(documents)
  const matcher = createMatcher(documents, weights)
  yield
  // Whether a discount was meant is for a person to say.
  const isSure = (line: BankTransaction, match: BestMatch | undefined): match is BestMatch =>
    !!match && !match.lacksRate && !isPaidEarly(line, match) && match.matchScore >= threshold
  const waiting: Pair[] = []
  const suggested = new Set<string>()
  for (const line of lines) {
    if (!line.id || (line.status !== 'unmatched' && line.status !== 'suggested')) continue
    const [match] = matcher.find(line)
    if (match && match.matchScore >= suggestionFloor) suggested.add(line.id)
    if (isSure(line, match)) waiting.push({ line, match, seen: 0 })
    yield
  }
  waiting.sort((one, other) => other.match.matchScore - one.match.matchScore)
  const links = new Map<string, LinkProposal>()
  /** How many links there were when a document got its last one. */
  const taken = new Map<string, number>()
  for (let pair = waiting.shift(); pair; pair = waiting.shift()) {
    yield
    const { line, match, seen } = pair
    if ((taken.get(keyOf(match)) ?? 0) > seen) {
      const [other] = matcher.find(line)
      if (isSure(line, other)) queue(waiting, { line, match: other, seen: links.size })
      continue
    }
    const proposal = toProposal(line, match)
    links.set(line.id, proposal)
    suggested.delete(line.id)
    taken.set(keyOf(match), links.size)
    matcher.settle(match, Math.sign(openAmount(match)) * proposal.allocated_amount)
  }
  return { links: lines.flatMap(({ id }) => links.get(id) ?? []), suggested: [...suggested] }
}
