import { roundMoney } from '@common/money'
import type { BillingActuals, ProjectBudget } from '@/data/records/project-sections/budget'
import type { Translate } from '@/i18n'
import { isRecord } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { amountOf, sumOf } from './amounts'
import type { BudgetProvider } from './budgetProviders'
import { countsInPlan, overtimeProvision, planLines } from './computeBudgetPlan'
import { departmentKeys, withMargins } from './projectBudget'

export const sectionIds = [
  'equipment',
  'personnel',
  'logistics',
  'temporaryGear',
  'setDesign',
  'postProduction',
] as const
export type BudgetSectionId = (typeof sectionIds)[number] | 'reserves'

export interface BudgetLine {
  /** Where the amounts stand: "crew", "custom_<id>", or "surcharges.night". */
  key: string
  label: string
  budget: number
  actual: number
  /** The provider's colour, "#rrggbb". */
  color?: string
  /** Follows from other figures, so nobody types it. */
  isComputed?: boolean
}

export interface BudgetSection {
  id: BudgetSectionId
  title: string
  items: BudgetLine[]
}

export const surchargeNames = ['night', 'saturday', 'sunday', 'sixthDay', 'holiday'] as const
export type SurchargeName = (typeof surchargeNames)[number]

type Labels = Readonly<Record<string, string>>

/** The words of all lines that come with the application, by section and in their order. */
export const lineLabels = (t: Translate): Readonly<Record<(typeof sectionIds)[number], Labels>> => ({
  equipment: {
    rental: t('billing.line.rental', 'Rented gear'),
    dept_camera: t('billing.line.camera', 'Camera'),
    dept_lighting: t('billing.line.lighting', 'Lighting'),
    dept_grip: t('billing.line.grip', 'Grip'),
    dept_audio: t('billing.line.audio', 'Sound'),
    subrental: t('billing.line.subrental', 'Sub-rentals'),
    insurance: t('billing.line.insurance', 'Insurance'),
    purchase: t('billing.line.purchase', 'Purchases'),
  },
  personnel: {
    crew: t('billing.line.crew', 'Crew'),
    prep: t('billing.line.prep', 'Prep, travel and return'),
    overtime: t('billing.line.overtime', 'Overtime'),
    cancellationFees: t('billing.line.cancellationFees', 'Cancellation fees'),
    'surcharges.night': t('billing.line.night', 'Surcharge: night'),
    'surcharges.saturday': t('billing.line.saturday', 'Surcharge: Saturday'),
    'surcharges.sunday': t('billing.line.sunday', 'Surcharge: Sunday'),
    'surcharges.sixthDay': t('billing.line.sixthDay', 'Surcharge: sixth day'),
    'surcharges.holiday': t('billing.line.holiday', 'Surcharge: public holiday'),
  },
  logistics: {
    catering: t('billing.line.catering', 'Catering'),
    transport: t('billing.line.transport', 'Vehicles'),
    hotel: t('billing.line.hotel', 'Hotel'),
    travel: t('billing.line.travel', 'Travel'),
    consumables: t('billing.line.consumables', 'Consumables'),
    expenses: t('billing.line.expenses', 'Other expenses'),
  },
  temporaryGear: {},
  setDesign: {
    setConstruction: t('billing.line.setConstruction', 'Construction'),
    setDressing: t('billing.line.setDressing', 'Set dressing'),
    setProps: t('billing.line.setProps', 'Props'),
    setStrike: t('billing.line.setStrike', 'Strike and disposal'),
  },
  postProduction: { postProduction: t('billing.line.postProduction', 'Post-production') },
})

/** Lines that are there only once somebody wants them. */
const onDemand: ReadonlySet<string> = new Set([
  ...departmentKeys,
  'purchase',
  'cancellationFees',
  ...surchargeNames.map((name) => `surcharges.${name}`),
])

export function amountAt(amounts: BillingActuals, key: string): unknown {
  if (!key.startsWith('surcharges.')) return amounts[key]
  return isRecord(amounts.surcharges) ? amounts.surcharges[key.slice('surcharges.'.length)] : undefined
}

const providerKey = /^(rental|contact|crew|shared|provider)_|^owned_user$/

/** The lines of a budget as the tab, the spreadsheet and the report show them. */
export function buildBudgetSections(
  t: Translate,
  budget: ProjectBudget = {},
  actuals: BillingActuals = {},
  providers: readonly BudgetProvider[] = [],
): BudgetSection[] {
  const { sectionsEnabled = {}, customLines = [] } = budget
  const labels = lineLabels(t)
  const lineOf = (key: string, label: string): BudgetLine => {
    const isComputed = key === 'overtime' && !countsInPlan(budget, key)
    return {
      key,
      label,
      budget: isComputed ? roundMoney(overtimeProvision(budget)) : amountOf(amountAt(budget, key)),
      actual: amountOf(amountAt(actuals, key)),
      ...(isComputed && { isComputed }),
    }
  }
  const isThere = (key: string) => amountAt(budget, key) !== undefined || amountAt(actuals, key) !== undefined

  const known = new Map(providers.map((provider) => [provider.budgetKey, provider]))
  const leftKeys = [...new Set([...Object.keys(budget), ...Object.keys(actuals)])].filter(
    (key) => providerKey.test(key) && !known.has(key) && (amountOf(budget[key]) || amountOf(actuals[key])),
  )
  const houseLines = (isTemporary: boolean) => [
    ...providers
      .filter((provider) => provider.isTemporary === isTemporary)
      // Own gear and that of the crew is planned only where it costs something, or somebody wants it.
      .filter(
        ({ budgetKey, isPaid }) =>
          isTemporary || isPaid || budgetKey.startsWith('rental_') || isThere(budgetKey),
      )
      .map(({ budgetKey, name, color }) => ({ ...lineOf(budgetKey, name), color })),
    // Nobody supplies anything for these any more, but the amounts still count.
    ...(isTemporary ? [] : leftKeys).map((key) =>
      lineOf(key, t('billing.line.former', 'No longer on the gear list')),
    ),
  ]
  const standard = (id: (typeof sectionIds)[number]) =>
    Object.entries(labels[id])
      .filter(([key]) => !onDemand.has(key) || isThere(key))
      .map(([key, label]) => lineOf(key, label))
  const own = (id: string) =>
    customLines
      .filter(({ section }) => section === id)
      .map((line) => lineOf(`custom_${line.id}`, line.label || t('billing.line.own', 'Own line')))

  const houses = houseLines(false)
  const hasHouses = houses.some(({ key }) => key.startsWith('rental_'))
  // One amount for all houses counts only while no house has an amount of its own.
  const equipment = standard('equipment').filter(
    ({ key, budget: amount, actual }) =>
      key !== 'rental' || !hasHouses || (amount !== 0 && countsInPlan(budget, 'rental')) || actual !== 0,
  )
  const sections: BudgetSection[] = [
    {
      id: 'equipment',
      title: t('billing.section.equipment', 'Equipment'),
      items: [
        ...houses,
        ...equipment.map((line) =>
          line.key === 'rental' && !countsInPlan(budget, 'rental') ? { ...line, budget: 0 } : line,
        ),
        ...own('equipment'),
      ],
    },
    {
      id: 'personnel',
      title: t('billing.section.personnel', 'Personnel'),
      items: [...standard('personnel'), ...own('personnel')],
    },
    {
      id: 'logistics',
      title: t('billing.section.logistics', 'Logistics'),
      items: [...standard('logistics'), ...own('logistics')],
    },
    {
      id: 'temporaryGear',
      title: t('billing.section.temporaryGear', 'Temporary Gear'),
      items: houseLines(true),
    },
  ]
  if (sectionsEnabled.setDesign === true) {
    sections.push({
      id: 'setDesign',
      title: t('billing.sections.setDesign', 'Set Design'),
      items: standard('setDesign'),
    })
  }
  if (sectionsEnabled.postProduction === true) {
    sections.push({
      id: 'postProduction',
      title: t('billing.sections.postProduction', 'Post-Production'),
      items: standard('postProduction'),
    })
  }
  const shown = new Set(sections.flatMap(({ items }) => items.map(({ key }) => key)))
  const logistics = sections.find(({ id }) => id === 'logistics')
  // What counts has to be seen, also a line that only another version or a template knows.
  for (const key of amountKeysOf(budget)) {
    if (!shown.has(key) && amountOf(amountAt(budget, key)))
      logistics?.items.push(lineOf(key, key.startsWith('custom_') ? t('billing.line.own', 'Own line') : key))
  }
  const filled = sections.filter(({ id, items }) => items.length > 0 || id !== 'temporaryGear')
  return [...filled, reservesOf(t, budget, filled)]
}

const amountKeysOf = (budget: ProjectBudget): string[] => [
  ...Object.keys(budget).filter((key) => key !== 'surcharges' && countsInPlan(budget, key)),
  ...Object.keys(budget.surcharges ?? {}).map((name) => `surcharges.${name}`),
]

/** Contingency and margin, so that the lines add up to the plan's total to the cent. */
function reservesOf(t: Translate, budget: ProjectBudget, sections: readonly BudgetSection[]): BudgetSection {
  const lines = sumOf(sections.flatMap(({ items }) => items.map((line) => line.budget)))
  const planned = planLines(budget)
  const { contingency, contingencyMode } = budget
  const withContingency = roundMoney(withMargins({ contingency, contingencyMode }, planned))
  const total = roundMoney(withMargins(budget, planned))
  const line = (key: string, label: string, amount: number): BudgetLine => ({
    key,
    label,
    budget: roundMoney(amount),
    actual: 0,
    isComputed: true,
  })
  return {
    id: 'reserves',
    title: t('billing.section.reserves', 'Reserves'),
    items: [
      line('contingency', t('billing.line.contingency', 'Contingency'), withContingency - lines),
      line('profitMargin', t('billing.line.profitMargin', 'Margin'), total - withContingency),
    ],
  }
}

interface KnownTotals {
  budgetTotal?: number
  actualTotal?: number
  netResult?: number
}

/** Planned, spent and left over all lines. Figures that the caller knows better count before the sums. */
export const computeBudgetVsActuals = (
  project: Pick<Project, 'budget' | 'billingActuals'>,
  t: Translate,
  totals?: KnownTotals,
  providers?: readonly BudgetProvider[],
) => sumUpSections(buildBudgetSections(t, project.budget, project.billingActuals, providers), totals)

/** The sums of a budget for whoever has its lines already. */
export function sumUpSections(parts: readonly BudgetSection[], totals: KnownTotals = {}) {
  const sections = parts.flatMap(({ items }) => items)
  const budgetTotal = totals.budgetTotal ?? roundMoney(sumOf(sections.map(({ budget }) => budget)))
  const actualTotal = totals.actualTotal ?? roundMoney(sumOf(sections.map(({ actual }) => actual)))
  const netResult = totals.netResult ?? roundMoney(budgetTotal - actualTotal)
  return { budgetTotal, actualTotal, netResult, sections }
}
