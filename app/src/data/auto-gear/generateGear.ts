import type { GearItem, Project } from '@/types'
import { findComputedAction } from './autoGearComputed'
import { buildPackageContext, buildProjectContext, type ContextOptions } from './autoGearContext'
import { evaluateRules, type RemovedRow, wantedChargers } from './autoGearEngine'
import { inRunningOrder } from './autoGearNaming'
import type { AutoGearRule } from './autoGearSchema'
import { lackingBays } from './compareChargers'
import { excludedNames, type GeneratedItem, type RewordedRow, type SurplusUnits } from './dedupeSuggestions'
import type { Catalog } from './deviceLookup'
import { mergeRuleEvaluations, type RuleEvaluationResult } from './ruleEvaluation'
import { mayLeave, surplusOf, unitsOf, withoutUnits } from './ruleRows'

/** Gear for the whole shoot, or for the dates of one temporary package. */
export interface GearProposal extends GeneratedItem {
  packageCardId?: string
}

export interface GearGeneration {
  items: GearProposal[]
  removedRows: RemovedRow[]
  surplus: SurplusUnits[]
  reworded: RewordedRow[]
  evaluation: RuleEvaluationResult
}

export interface GenerateOptions extends ContextOptions {
  project: Project
  rules: readonly AutoGearRule[]
  deviceCatalog: Catalog
}

/**
 * The rows that count as "on the list already". A package's own batteries are no monitor's: of the same model,
 * both are needed.
 */
const rowsOf = (categories: Project['categories']): GearItem[] =>
  categories.flatMap(({ name, items }) =>
    items.filter(({ source }) => !(source === 'camera-package' && name === 'Camera Batteries')),
  )

const exclusionsOf = ({ autoGearExclusions }: Project): unknown[] =>
  Array.isArray(autoGearExclusions) ? autoGearExclusions : []

const staying = (rows: readonly GearItem[], surplus: readonly SurplusUnits[]): GearItem[] =>
  rows.flatMap((row) => {
    const leaving = surplus.find(({ id, kept }) => id === row.id && !kept)
    return (leaving ? withoutUnits(row, leaving.cameras) : row) ?? []
  })

/** Everything that the rules would add to a project's gear lists now, and what they would take off. */
export function generateGear({ project, rules, deviceCatalog, ...options }: GenerateOptions): GearGeneration {
  const shared = { rules: inRunningOrder(rules), deviceCatalog, exclusions: exclusionsOf(project) }
  const existingItems = rowsOf(project.categories)
  const context = buildProjectContext(project, deviceCatalog, 'permanent', options)
  const packages = context._packagesRaw ?? []
  const packageContexts = packages.map((entry, index) =>
    buildPackageContext(entry, context, deviceCatalog, index),
  )
  const temporary = (project.settings?.temporaryCameraPackages ?? []).filter((entry) => entry?.camera)
  const base = buildProjectContext(project, deviceCatalog, 'temporary', options)
  const visits = temporary.map((entry, index) => {
    const own = buildPackageContext(entry, base, deviceCatalog, packages.length + index)
    const card = rowsOf(project.temporaryGear.filter(({ packageCardId }) => packageCardId === entry.id))
    return { entry, card, evaluated: { ...shared, context: own, packageContexts: [{ ...own }] } }
  })
  // Chargers of the whole shoot stay while a camera that comes for some days has too few of its own.
  const lent = new Map<string, number>()
  for (const { card, evaluated } of visits) {
    for (const [mount, bays] of lackingBays(wantedChargers(evaluated), card, deviceCatalog))
      lent.set(mount, Math.max(bays, lent.get(mount) ?? 0))
  }
  const whole = evaluateRules({ ...shared, context, packageContexts, existingItems, charging: { lent } })

  const cards = new Set(temporary.map(({ id }) => id))
  const ofNobody = rowsOf(
    project.temporaryGear.filter(({ packageCardId }) => !cards.has(packageCardId ?? '')),
  )
    .filter((row) => mayLeave(row, shared.rules, excludedNames(shared.exclusions)))
    .flatMap(unitsOf)
  const start = {
    ...whole,
    surplus: [
      ...whole.surplus,
      ...surplusOf(
        ofNobody.filter(({ origin }) => origin === 'rule'),
        new Set(),
      ),
    ],
  }
  if (!temporary.length) return start
  const inHand = new Set(
    shared.rules.flatMap(({ id, computedAction }) =>
      findComputedAction(computedAction)?.isInHand ? id : [],
    ),
  )
  // What is there for the whole shoot need not be booked a second time, nor in larger numbers.
  const forTheShoot = [
    ...staying(existingItems, whole.surplus).flatMap(({ addedByRuleId = '', ...item }) =>
      inHand.has(addedByRuleId) ? [] : (item as GearItem),
    ),
    ...whole.items.flatMap((item) =>
      inHand.has(item._addedByRule) ? [] : { ...item, id: '', quantity: item.qty },
    ),
  ]
  return visits.reduce<GearGeneration>((before, { entry, card, evaluated }) => {
    const next = evaluateRules({
      ...evaluated,
      existingItems: [...forTheShoot, ...card],
      charging: { rows: card, spare: whole.spareBays },
    })
    const items = [...before.items, ...next.items.map((item) => ({ ...item, packageCardId: entry.id }))]
    return {
      items,
      removedRows: [...before.removedRows, ...next.removedRows.filter(({ item }) => card.includes(item))],
      surplus: [...before.surplus, ...next.surplus],
      reworded: [...before.reworded, ...next.reworded],
      evaluation: mergeRuleEvaluations(before.evaluation, next.evaluation, items),
    }
  }, start)
}
