import { useRef } from 'react'
import { findProject } from '@/core/projects'
import { amountAt, amountOf } from '@/data/budget'
import { setActual } from './budgetEdits'

/**
 * Enters what was spent on a line. Nothing counts in two lines: what the crew's figure holds of it leaves that with the
 * first digit, and comes back when the field is emptied again.
 */
export function useSpent(projectId: string, key: string, crewWithout: number | undefined) {
  const moved = useRef<{ held: number; without: number }>(null)
  return (amount: number | null) => {
    const actuals = findProject(projectId)?.billingActuals ?? {}
    const crew = amountOf(actuals.crew)
    if (!amount === !amountOf(amountAt(actuals, key))) return setActual(projectId, key, amount)
    if (amount && crewWithout !== undefined) moved.current = { held: crew, without: crewWithout }
    const { held, without } = moved.current ?? {}
    const [from, to] = amount ? [held, without] : [without, held]
    setActual(projectId, key, amount, crew === from ? to : undefined)
  }
}
