import type { GearGeneration } from '@/data/auto-gear'

interface GearCount {
  name: string
  quantity: number
}

export interface RuleOutcome {
  /** "listed": all that the rule asks for is on the gear list; "leaving": it takes rows off. */
  state: 'listed' | 'missing' | 'leaving' | 'idle' | 'error'
  /** Every device that the rule asks for now, with its units for all cameras. */
  gear: GearCount[]
  missingCount: number
  /** Units that the rule put on the list before, and no longer asks for. */
  surplusCount: number
  errorMessage?: string
}

export const isSameOutcome = (a: RuleOutcome | undefined, b: RuleOutcome | undefined): boolean =>
  a === b || JSON.stringify(a) === JSON.stringify(b)

/** Whether the list lacks something that the rule wants, or has what it no longer does. */
export const asksForOther = (outcome: RuleOutcome | undefined): boolean =>
  !!outcome && (outcome.state === 'leaving' || outcome.missingCount + outcome.surplusCount > 0)

/** Each device once, with all its units. */
export function sumGear(items: readonly { name: string; qty: number }[]): GearCount[] {
  const sums = new Map<string, number>()
  for (const { name, qty } of items) sums.set(name, (sums.get(name) ?? 0) + qty)
  return [...sums].map(([name, quantity]) => ({ name, quantity }))
}

/** What each rule asks for now, over all lists of a project. */
export function ruleOutcomes(generation: GearGeneration | undefined): ReadonlyMap<string, RuleOutcome> {
  const outcomes = new Map<string, RuleOutcome>()
  if (!generation) return outcomes
  const { evaluationTrace, unfiredRules } = generation.evaluation
  for (const { ruleId, produced, addedCount } of evaluationTrace) {
    const outcome = outcomes.get(ruleId) ?? { state: 'idle', gear: [], missingCount: 0, surplusCount: 0 }
    outcomes.set(ruleId, outcome)
    outcome.missingCount += addedCount
    if (outcome.missingCount) outcome.state = 'missing'
    else if (produced.length) outcome.state = 'listed'
    outcome.gear = sumGear([
      ...outcome.gear.map(({ name, quantity }) => ({ name, qty: quantity })),
      ...produced,
    ])
  }
  for (const { ruleId } of generation.removedRows) {
    const outcome = outcomes.get(ruleId)
    if (outcome) outcome.state = 'leaving'
  }
  for (const { ruleId, cameras, kept } of generation.surplus) {
    const outcome = outcomes.get(ruleId)
    if (outcome && !kept) outcome.surplusCount += cameras.length
  }
  for (const { ruleId, reason, errorMessage } of unfiredRules) {
    if (reason === 'error')
      outcomes.set(ruleId, { state: 'error', gear: [], missingCount: 0, surplusCount: 0, errorMessage })
  }
  return outcomes
}
