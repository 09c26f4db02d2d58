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

/** How a production stands, and the one reason that matters most. Without a budget nobody can tell what is too much. */
export function levelOf(
  { budget, spent, late }: { budget: number; spent: number; late: readonly Late[] },
  { amber, red }: SpendLimits = usualLimits,
): ProductionLevel {
  const percent = budget > 0 ? (spent / budget) * 100 : 0
  const ofBudget = (level: 'red' | 'amber'): ProductionLevel =>
    spent > budget
      ? { level, reason: 'over', by: spent - budget }
      : { level, reason: 'spent', percent: Math.floor(percent) }
  if (percent && percent >= red) return ofBudget('red')
  const kind = kinds.find((wanted) => late.some((one) => one.kind === wanted))
  if (kind) return { level: 'amber', reason: 'late', kind, items: late.filter((one) => one.kind === kind) }
  return percent && percent >= amber ? ofBudget('amber') : { level: 'calm' }
}
