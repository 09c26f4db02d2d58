import { roundMoney } from '@common/money'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { atOnce } from '@/shared/utils/inSlices'
import {
  type MatchCandidate,
  type OpenDocuments,
  oncePerDocument,
  openAmount,
  openCandidates,
  type ScoredCandidate,
} from './candidates'
import { isNearAmount, isTelling, numberKey, numbersIn } from './criteria'
import { goesWith } from './rankCandidates'
import { autoLinkThreshold, type MatchWeights, scored, suggestionFloor } from './scoreMatch'

export interface BestMatch extends ScoredCandidate {
  kind: 'invoice' | 'expense'
}

type Target = Pick<BestMatch, 'id' | 'kind' | 'paidOn'>

/** What was paid by hand stands beside what is still open. */
const keyOf = ({ kind, id, paidOn = '' }: Target) => `${kind} ${id} ${paidOn}`

interface Entry {
  kind: BestMatch['kind']
  candidate: MatchCandidate
}

/**
 * Finds the best document for each of thousands of payments. Only those with nearly the same amount, or whose number
 * stands in the text, can be good enough: nobody compares all with all.
 */
export function createMatcher(documents: OpenDocuments, weights?: Partial<MatchWeights>) {
  const open = openCandidates(documents)
  const entries: Entry[] = [
    ...open.invoices.map((candidate): Entry => ({ kind: 'invoice', candidate })),
    ...open.expenses.map((candidate): Entry => ({ kind: 'expense', candidate })),
  ]
  const amounts = new Map<number, Set<Entry>>()
  const numbers = new Map<string, Entry[]>()
  // Each drawer is wider than what counts as near, so two neighbours hold all that may fit.
  const drawerOf = (amount: number) => Math.floor(Math.log(Math.max(0.01, Math.abs(amount))) / Math.log(1.01))
  const file = (entry: Entry) => {
    const drawer = drawerOf(openAmount(entry.candidate))
    amounts.set(drawer, (amounts.get(drawer) ?? new Set()).add(entry))
  }
  for (const entry of entries) {
    if (!entry.candidate.isRefund) file(entry)
    const key = numberKey(entry.candidate.number)
    if (isTelling(key)) numbers.set(key, [...(numbers.get(key) ?? []), entry])
  }

  /** The best first. */
  function find(line: BankTransaction): BestMatch[] {
    const drawer = drawerOf(line.amount)
    const near = new Set(numbersIn(line.purposeText).flatMap((key) => numbers.get(key) ?? []))
    for (const step of [-1, 0, 1])
      for (const entry of amounts.get(drawer + step) ?? [])
        if (isNearAmount(line.amount, openAmount(entry.candidate))) near.add(entry)
    const best = [...near]
      .filter(({ kind, candidate }) => openAmount(candidate) && goesWith(line, kind, candidate))
      .map(({ kind, candidate }) => ({ ...scored(line, candidate, weights), kind }))
      .sort(
        (one, other) =>
          other.matchScore - one.matchScore ||
          Number(one.kind === 'expense') - Number(other.kind === 'expense'),
      )
    return oncePerDocument(best)
  }

  const byKey = new Map(
    entries.toReversed().map((entry) => [keyOf({ ...entry.candidate, kind: entry.kind }), entry]),
  )
  return {
    find,
    /** What was settled by one payment is not open for the next. */
    settle(document: Target, amount: number): void {
      const entry = byKey.get(keyOf(document))
      if (!entry) return
      amounts.get(drawerOf(openAmount(entry.candidate)))?.delete(entry)
      const { candidate } = entry
      entry.candidate = { ...candidate, paidAmount: roundMoney(candidate.paidAmount + amount) }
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
  /** In the order of the payments, one for each at most. */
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
  allocated_amount: Math.min(Math.abs(Number(line.amount) || 0), Math.abs(openAmount(match))),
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
export function* proposeSteps(
  lines: readonly BankTransaction[],
  documents: OpenDocuments,
  { threshold = autoLinkThreshold, weights }: Options = {},
): Generator<void, Proposals> {
  const matcher = createMatcher(documents, weights)
  yield
  const waiting: Pair[] = []
  const suggested = new Set<string>()
  for (const line of lines) {
    if (!line.id || (line.status !== 'unmatched' && line.status !== 'suggested')) continue
    const [match] = matcher.find(line)
    if (match && match.matchScore >= suggestionFloor) suggested.add(line.id)
    if (match && match.matchScore >= threshold) waiting.push({ line, match, seen: 0 })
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
      if (other && other.matchScore >= threshold) queue(waiting, { line, match: other, seen: links.size })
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

export const proposeAutoLinks = (
  lines: readonly BankTransaction[],
  documents: OpenDocuments,
  options?: Options,
): LinkProposal[] => atOnce(proposeSteps(lines, documents, options)).links
