/** From which share of its budget on a production is amber, and red; in percent. */
export interface SpendLimits {
  amber: number
  red: number
}

export const usualLimits: SpendLimits = { amber: 80, red: 100 }

/** Something of a production that should have been settled by now. */
export interface Late {
  kind: 'gear' | 'invoice' | 'task'
  id: string
  name: string
  /** For how many days it has been late. */
  days: number
}

export type ProductionLevel =
  | { level: 'calm' }
  | { level: 'red' | 'amber'; reason: 'over'; by: number }
  | { level: 'red' | 'amber'; reason: 'spent'; percent: number }
  | { level: 'amber'; reason: 'late'; kind: Late['kind']; items: readonly Late[] }

const kinds = ['gear', 'invoice', 'task'] as const

interface Spend {
  budget: number
  spent: number
}

/** Which warning the money alone is. Without a budget nobody can tell what is too much. */
export function spendLevelOf(
  { budget, spent }: Spend,
  { amber, red }: SpendLimits = usualLimits,
): ProductionLevel['level'] {
  const percent = budget > 0 ? (spent / budget) * 100 : 0
  if (percent <= 0) return 'calm'
  return percent >= red ? 'red' : percent >= amber ? 'amber' : 'calm'
}

/** How a production stands, and the one reason that matters most. */
export function levelOf(
  { budget, spent, late }: Spend & { late: readonly Late[] },
  limits?: SpendLimits,
): ProductionLevel {
  const level = spendLevelOf({ budget, spent }, limits)
  const kind = kinds.find((wanted) => late.some((one) => one.kind === wanted))
  if (kind && level !== 'red')
    return { level: 'amber', reason: 'late', kind, items: late.filter((one) => one.kind === kind) }
  if (level === 'calm') return { level }
  return spent > budget
    ? { level, reason: 'over', by: spent - budget }
    : { level, reason: 'spent', percent: Math.floor((spent / budget) * 100) }
}
