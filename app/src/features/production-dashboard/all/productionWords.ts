import type { ProductionLevel } from '@/data/analytics'
import type { Translate, TranslatePlural } from '@/i18n'

interface Words {
  t: Translate
  tPlural: TranslatePlural
  money: (amount: number) => string
}

/** How a production stands, in a few words. */
export function stateText(state: ProductionLevel, { t, tPlural, money }: Words): string {
  if (state.level === 'calm') return t('productionDashboard.state.calm', 'On track')
  if (state.reason === 'over')
    return t('productionDashboard.state.over', '{amount} over', { amount: money(state.by) })
  if (state.reason === 'spent')
    return t('productionDashboard.state.spent', '{percent}% spent', { percent: state.percent })
  const count = state.items.length
  if (state.kind === 'gear')
    return tPlural('productionDashboard.state.gear', count, {
      one: '{count} item not back',
      other: '{count} items not back',
    })
  if (state.kind === 'task')
    return tPlural('productionDashboard.state.task', count, {
      one: '{count} task late',
      other: '{count} tasks late',
    })
  return tPlural('productionDashboard.state.invoice', count, {
    one: '{count} invoice late',
    other: '{count} invoices late',
  })
}
