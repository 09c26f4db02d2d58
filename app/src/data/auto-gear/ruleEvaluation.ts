import type { GeneratedItem } from './dedupeSuggestions'

export interface RuleMatch {
  ruleId: string
  itemCount: number
  /** Milliseconds since 1970. */
  firedAt?: number
  items: Pick<GeneratedItem, 'name' | 'qty' | 'category'>[]
}

export type UnfiredReason = 'error' | 'noItems' | 'noMatch'

export interface UnfiredRule {
  ruleId: string
  reason: UnfiredReason
  errorMessage?: string
}

/** What a rule did in a run. */
export interface TraceEntry {
  ruleId: string
  /** Everything that it asked for, also what the list holds already. */
  produced: GeneratedItem[]
  addedCount: number
  /** How many were on the list already, or produced by an earlier rule. */
  presentCount: number
  excludedCount: number
  /** Taken off the list, or out of what earlier rules produced. */
  takenCount: number
}

export interface RuleEvaluationResult {
  /** One entry for each rule that fired. */
  ruleMatches: RuleMatch[]
  unfiredRules: UnfiredRule[]
  evaluationTrace: TraceEntry[]
}

const severity: Partial<Record<string, number>> = { error: 3, noItems: 2, noMatch: 1 }

export const itemsOfRule = (items: readonly GeneratedItem[], ruleId: string): RuleMatch['items'] =>
  items
    .filter(({ _addedByRule }) => _addedByRule === ruleId)
    .map(({ name, qty, category }) => ({ name, qty, category }))

/** Two runs over the same rules, such as one for each list of a project, as one. */
export function mergeRuleEvaluations(
  first: RuleEvaluationResult,
  second: RuleEvaluationResult,
  generated: readonly GeneratedItem[],
): RuleEvaluationResult {
  const matches = new Map<string, RuleMatch>()
  for (const match of [...first.ruleMatches, ...second.ruleMatches]) {
    const known = matches.get(match.ruleId)
    if (!known) {
      matches.set(match.ruleId, { ...match, items: itemsOfRule(generated, match.ruleId) })
      continue
    }
    known.itemCount += match.itemCount
    if (match.firedAt && (!known.firedAt || match.firedAt < known.firedAt)) known.firedAt = match.firedAt
  }
  const unfired = new Map<string, UnfiredRule>()
  for (const entry of [...(first.unfiredRules ?? []), ...(second.unfiredRules ?? [])]) {
    if (matches.has(entry.ruleId)) continue
    const known = unfired.get(entry.ruleId)
    if (!known) {
      unfired.set(entry.ruleId, { ...entry })
    } else if ((severity[entry.reason] ?? 0) > (severity[known.reason] ?? 0)) {
      known.reason = entry.reason
      if (entry.errorMessage) known.errorMessage = entry.errorMessage
    }
  }
  return {
    ruleMatches: [...matches.values()],
    unfiredRules: [...unfired.values()],
    evaluationTrace: [...first.evaluationTrace, ...second.evaluationTrace],
  }
}
