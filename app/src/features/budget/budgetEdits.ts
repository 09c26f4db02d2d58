/*
 * Holds the edits of a project's budget: planned and spent amounts, own lines, rates, insurance
 * and purchase prices. They all go through `edit`, which gives `updateProject` a function from the
 * current project to a changed copy, together with a history key. Amounts are addressed by the key
 * of their line, either plain or as `list.name` for one that stands in a nested record.
 */
import { updateProject } from '@/core/projects'
import { mapSuppliers } from '@/data/projects'
import type { LineInsurance, ProjectBudget } from '@/data/records/project-sections/budget'
import type { RateRules } from '@/data/time-tracking'
import { translate } from '@/i18n'
import { generateId } from '@/shared/utils/generateId'
import type { Project } from '@/types'

/**
 * The history key says which edits belong together when undoing. Prefixes such as `plan:` and
 * `actual:` keep two figures of the same line apart.
 */
const edit = (projectId: string, field: string, change: (project: Project) => Project) =>
  updateProject(projectId, change, {
    actionDescription: translate('billing.undo.edit', 'Change budget'),
    historyKey: `budget:${field}`,
  })

/**
 * Merges only the top level: a nested object among the fields replaces the stored one as a whole.
 */
export const setBudget = (projectId: string, fields: Partial<ProjectBudget>) =>
  edit(projectId, Object.keys(fields).join(), (project) => ({
    ...project,
    budget: { ...project.budget, ...fields },
  }))

/** The price for a kilometer is that of the line Vehicles, too. */
export const setRateRules = (projectId: string, rateRules: RateRules) =>
  edit(projectId, 'rateRules', (project) => {
    // Rules and line have to change in the same edit, so that one undo takes back both. Without a
    // transport calculation only the rules are saved, and none is created.
    const { budget, billingSettings } = project
    const changed = { ...project, billingSettings: { ...billingSettings, rateRules } }
    const { transportCalc } = budget ?? {}
    if (!transportCalc) return changed
    const ratePerKm = rateRules.mileageRate
    return { ...changed, budget: { ...budget, transportCalc: { ...transportCalc, ratePerKm } } }
  })

type Amounts = Readonly<Record<string, unknown>>

/** Surcharges stand in a record of their own. */
function withAmount(amounts: Amounts | undefined, key: string, amount: number | null): Amounts {
  // `surcharges.sunday` with 180 sets `sunday` inside `surcharges` and keeps its neighbors, while
  // `travel` is set directly. Null is stored as 0, so an emptied field keeps its key.
  const [list, name] = key.split('.')
  if (!name || !list) return { ...amounts, [key]: amount ?? 0 }
  return { ...amounts, [list]: { ...(amounts?.[list] as Amounts | undefined), [name]: amount ?? 0 } }
}

/**
 * Leaves `taken` as it is. `takePlanned` shares this history key but also notes the amount in
 * `taken`, where a dotted key stays one flat key.
 */
export const setPlanned = (projectId: string, key: string, amount: number | null) =>
  edit(projectId, `plan:${key}`, (project) => ({
    ...project,
    budget: withAmount(project.budget, key, amount),
  }))

/** Plans what the project's own figures come to. */
export const takePlanned = (projectId: string, key: string, amount: number) =>
  edit(projectId, `plan:${key}`, (project) => ({
    ...project,
    budget: withAmount(project.budget, key, amount),
    billingSettings: {
      ...project.billingSettings,
      taken: { ...project.billingSettings?.taken, [key]: amount },
    },
  }))

/** Sets what a line has cost. `crew` is what people have cost, where that changes with it. */
export const setActual = (projectId: string, key: string, amount: number | null, crew?: number) =>
  edit(projectId, `actual:${key}`, (project) => ({
    ...project,
    billingActuals: {
      ...withAmount(project.billingActuals, key, amount),
      ...(crew !== undefined && { crew }),
    },
  }))

/**
 * Fields that aren't passed keep their value for this line.
 */
export const setLineInsurance = (projectId: string, key: string, fields: LineInsurance) =>
  edit(projectId, `insurance:${key}`, (project) => {
    const { lineInsurance = {} } = project.billingSettings ?? {}
    return {
      ...project,
      billingSettings: {
        ...project.billingSettings,
        lineInsurance: { ...lineInsurance, [key]: { ...lineInsurance[key], ...fields } },
      },
    }
  })

/** What one row of the gear list costs where it is bought for this project, with all its units. */
export const setPurchasePrice = (projectId: string, itemId: string, price: number | null) =>
  edit(projectId, `purchase:${itemId}`, (project) => {
    const { purchases = [] } = project.billingSettings ?? {}
    // A row not yet known first gets an entry without a price, so that adding, changing and
    // removing all run through the loop below.
    const known = purchases.some(({ id }) => id === itemId) ? purchases : [...purchases, { id: itemId }]
    return {
      ...project,
      billingSettings: {
        ...project.billingSettings,
        purchases: known.flatMap((entry) => {
          if (entry.id !== itemId) return [entry]
          // Null removes the entry, while a price of 0 is kept.
          if (price === null) return []
          return [{ id: itemId, price }]
        }),
      },
    }
  })

/** Answers the key of the new line. */
export function addOwnLine(projectId: string, section: string): string {
  // Made outside the edit because the caller needs it as well. A line consists of an entry in
  // `customLines` and an amount under `custom_` plus its id, and the two must match.
  const id = generateId()
  edit(projectId, `line:${id}`, ({ budget, ...project }) => ({
    ...project,
    budget: {
      ...budget,
      customLines: [...(budget?.customLines ?? []), { id, label: '', section }],
      [`custom_${id}`]: 0,
    },
  }))
  return `custom_${id}`
}

/**
 * The key carries the prefix `custom_`, the stored id doesn't. If no line matches, the labels stay
 * as they are.
 */
export const renameOwnLine = (projectId: string, key: string, label: string) =>
  edit(projectId, `name:${key}`, ({ budget, ...project }) => ({
    ...project,
    budget: {
      ...budget,
      customLines: (budget?.customLines ?? []).map((line) =>
        `custom_${line.id}` === key ? { ...line, label } : line,
      ),
    },
  }))

/**
 * The counterpart of `withAmount`, which drops the key instead of setting 0. For
 * `surcharges.sunday` it calls itself once with the inner record and `sunday`; the other
 * surcharges remain.
 */
function without(amounts: Amounts | undefined, key: string): Amounts {
  const [list, name] = key.split('.')
  if (name && list) return { ...amounts, [list]: without(amounts?.[list] as Amounts | undefined, name) }
  const { [key]: _, ...rest } = amounts ?? {}
  return rest
}

/** Takes the line out of the plan, with what was spent on it. */
export const removeLine = (projectId: string, key: string) =>
  edit(projectId, `remove:${key}`, (project) => {
    // For a line that isn't an own one the filter drops nothing. A budget without `customLines`
    // doesn't get an empty list.
    const customLines = project.budget?.customLines?.filter(({ id }) => `custom_${id}` !== key)
    return {
      ...project,
      budget: { ...without(project.budget, key), ...(customLines && { customLines }) },
      billingActuals: without(project.billingActuals, key),
    }
  })

/** What a house asks for one row of the gear list, for one day. */
export const setDayRate = (projectId: string, assignmentId: string, rate: number | null) =>
  edit(projectId, `rate:${assignmentId}`, (project) => {
    // The row may stand in the regular or the temporary gear, so both are searched. Null becomes
    // undefined, which means no rate of its own, whereas 0 stays a rate.
    const inList = (categories: Project['categories']) =>
      mapSuppliers(categories, (supplier) =>
        supplier.id === assignmentId ? { ...supplier, customRate: rate ?? undefined } : supplier,
      )
    return {
      ...project,
      categories: inList(project.categories),
      temporaryGear: inList(project.temporaryGear),
    }
  })
