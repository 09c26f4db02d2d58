import type { Production } from '../useProductions'

/** Whose budgets are added up, and what has cost money beside them. */
export function chooseCounted(productions: readonly Production[]) {
  const priced = productions.filter(({ seesBudget }) => seesBudget)
  const running = priced.filter(({ stage }) => stage === 'shooting' || stage === 'prep')
  // While none is shot or prepared, the figures are those of what is planned.
  const wanted = running.length ? running : priced.filter(({ stage }) => stage === 'planned')
  // What a production without a budget costs uses up nobody else's.
  const budgeted = wanted.filter(({ budget }) => budget > 0)
  return budgeted.length
    ? { counted: budgeted, besides: wanted.filter((one) => !budgeted.includes(one)) }
    : { counted: wanted, besides: [] }
}
