/*
 * Runs gear rules one after the other against a project's context and compares what they ask for
 * with the gear list. evaluateRules calls produce for each rule, which checks the triggers and
 * gathers suggestions from fixed items, logic blocks or a computed action. These pass through
 * dedupeSuggestions, and after the loop compareUnits and compareChargers turn the wanted gear into
 * missing, surplus and reworded rows. The rules share the lists of wanted items, the removed rows
 * and the set of needs met so far, so their order changes the result.
 */
import { gearListPlaceOf } from '@/data/devices'
import { cameraLabelOf, defaultCategoryOrder, letterOf, type RequiredItem } from '@/data/projects'
import { cameraColor } from '@/shared/utils/cameraColors'
import { isRecord, ownValue } from '@/shared/utils/plain'
import { nameKey } from '@/shared/utils/shape'
import type { GearItem } from '@/types'
import { findComputedAction } from './autoGearComputed'
import { knowsChargers } from './autoGearComputedPower'
import { type AutoGearContext, mixedLists } from './autoGearContext'
import { type AutoGearRule, parseAddedByRuleMarker, type RuleItem } from './autoGearSchema'
import { evaluateTriggerChain } from './autoGearTriggerMatcher'
import { byCamera } from './byCamera'
import { evaluateCondition, resolveRuleItem } from './catalogMatch'
import { type BaysByMount, compareChargers, type SharedBays } from './compareChargers'
import { compareUnits } from './compareUnits'
import {
  dedupeKey,
  dedupeSuggestions,
  excludedNames,
  type GeneratedItem,
  indexRows,
  isListed,
  type RewordedRow,
  rowNames,
  type SurplusUnits,
} from './dedupeSuggestions'
import { type Catalog, lookUpIn, monitorTables } from './deviceLookup'
import type { LogicBlock } from './logicBlocks'
import { mergePackages, type PackageContext } from './packageContext'
import { itemsOfRule, type RuleEvaluationResult, type TraceEntry } from './ruleEvaluation'
import { mayBeTaken, mayLeave } from './ruleRows'
import { findUnknownPart } from './unknownParts'

type Suggestion = RequiredItem & { cameraAssignment?: string }

/**
 * Caps minCount alone: packages.length stands outside the Math.min, so a project with more camera
 * packages than this still gets a copy for each of them.
 */
const mostCameras = 100

/**
 * Missing, non-numeric, negative and infinite values become 0, which callers can put into Math.max
 * or replace with ||.
 */
const positive = (value: unknown): number =>
  typeof value === 'number' && Number.isFinite(value) && value > 0 ? value : 0

/** One copy of an item for each camera package, with that camera's letter and colour in its name. */
export function expandPerCamera(
  item: RuleItem,
  context: Partial<AutoGearContext>,
): (RuleItem & { cameraAssignment?: string })[] {
  const { perCamera, mode, ...rest } = item
  if (!perCamera) return [item]
  const packages = context._packagesRaw ?? []
  const offset = positive(context._packageIndexOffset)
  // With minCount 3 and two packages this gives 3; with no minCount and no packages it still gives
  // 1. A fraction such as 2.5 is cut to 2 when the copies are made.
  const count = Math.max(1, Math.min(mostCameras, positive(perCamera.minCount)), packages.length)
  return Array.from({ length: Math.trunc(count) }, (_, index) => {
    const position = offset + index
    // A camera with an entry in cameraLetters keeps that letter and colour place. Where the map
    // has none, the place comes from the offset: index 2 with offset 1 gives position 3 and
    // letterOf(3).
    const known = context.cameraLetters?.get(packages[index]?.id ?? '')
    const { index: place, letter } = known ?? { index: position, letter: letterOf(position) }
    const values: Record<string, string> = {
      name: item.name,
      letter,
      color: cameraColor(place, context.cameraColors).label,
    }
    // Braces around other words stay in the name as they are. A template that leaves nothing after
    // trimming falls back to the plain item name below.
    const name = String(perCamera.nameTemplate ?? '{name} ({color})')
      .replace(/\{(name|color|letter)\}/g, (_, field: string) => values[field] ?? '')
      .trim()
    return { ...(rest as RuleItem), name: name || item.name, cameraAssignment: cameraLabelOf(letter) }
  })
}

/**
 * The keys are fields of the context that hold device names, the values the catalogue tables in
 * which those names are looked up. Code below casts a collection to a context field after checking
 * it against these keys, so a new key needs a matching field.
 */
const tablesOf: Readonly<Record<string, readonly string[]>> = {
  cameras: ['cameras'],
  monitors: monitorTables,
  wireless: ['video', 'iosVideo'],
  wirelessReceivers: ['wirelessReceivers'],
  lensControl: ['fiz.motors', 'fiz.controllers', 'fiz.handUnits', 'fiz.distance'],
  batteries: ['batteries'],
  lenses: ['lenses'],
}

/** The lists of devices that logic blocks can count. */
export const logicCollections: readonly string[] = Object.keys(tablesOf)

const roundings: Readonly<Record<string, (value: number) => number>> = {
  ceil: Math.ceil,
  floor: Math.floor,
  round: Math.round,
}

/** A gear list names a device once, however many stand in its row, and a camera its battery. */
function countUnits(name: string, collection: string, context: AutoGearContext, catalog: Catalog): number {
  // The larger number counts, not the sum, because the sources can describe the same devices: a
  // name that stands once in the context with 4 listed units gives 4.
  const named = context[collection as 'cameras'].filter((other) => other === name).length
  const listed = Number(ownValue(context.listedUnits, nameKey(name))) || 0
  if (collection !== 'batteries') return Math.max(named, listed)
  // Cameras that use this battery add up their batteryCount, so two cameras with 3 and 5 ask for
  // 8, unless the context or the list already has more.
  const cameras = byCamera(context, catalog).filter(({ batteries }) => batteries.includes(name))
  return Math.max(
    named,
    listed,
    cameras.reduce((sum, { batteryCount }) => sum + batteryCount, 0),
  )
}

function countDevices({ sources }: LogicBlock, context: AutoGearContext, catalog: Catalog): number {
  const packages = context._packagesRaw
  let chosen: PackageContext | undefined
  let sum = 0
  for (const { collection, multiplier = 1, filter } of sources) {
    // A source with an unknown collection adds nothing, and the other sources of the block still
    // count.
    if (!Object.hasOwn(tablesOf, collection)) continue
    const names = context[collection as 'cameras'] ?? []
    // Decides on names that the catalogue lacks. In a mixed list such a name counts as a device
    // only if the merged camera packages contain it; without packages, or in other lists, it
    // counts as it is.
    const isDevice = (name: string) => {
      if (!packages || !mixedLists.has(collection)) return true
      // Merged on first need and then kept for the remaining names and sources of this block.
      chosen ??= mergePackages(packages, catalog)
      return chosen[collection as 'cameras'].includes(name)
    }
    // Each distinct name is visited once because countUnits already counts its repeats. Without
    // the Set, a name that stands twice would give 2 units two times over, which makes 4.
    for (const name of new Set(names)) {
      const device =
        lookUpIn(catalog, tablesOf[collection] ?? [], name) ?? (isDevice(name) ? { name } : undefined)
      if (device && evaluateCondition(device, filter))
        sum += multiplier * countUnits(name, collection, context, catalog)
    }
  }
  return sum
}

function runLogicBlock(block: LogicBlock, context: AutoGearContext, catalog: Catalog): Suggestion[] {
  const target = resolveRuleItem(block.target, catalog)
  // A divisor that is missing, zero or negative counts as 1, so the division can't give Infinity.
  const count = countDevices(block, context, catalog) / (positive(block.divisor) || 1)
  const round = roundings[block.rounding ?? 'ceil'] ?? Math.ceil
  // Cutting to 12 digits removes floating-point noise before rounding. Multipliers 0.1 and 0.2
  // with one unit each and divisor 0.3 give 1.0000000000000002, which ceil would turn into 2
  // instead of 1.
  const qty = round(Number(count.toPrecision(12)))
  // Rounding down can end at 0: one device with divisor 4 and floor gives 0.25, then 0, and the
  // block suggests nothing. The negated test also catches NaN.
  if (!target || !(qty > 0)) return []
  // What a block looks up in the catalogue has the name of its table in place of a gear list's category.
  const isTable = block.target.kind === 'catalogMatch' && !defaultCategoryOrder.includes(target.category)
  const category = isTable ? gearListPlaceOf(target).name : target.category
  return [{ ...target, category, qty, notes: '' }]
}

export interface EvaluationInput {
  /** The rules in the order in which they run. */
  rules: readonly AutoGearRule[]
  context: AutoGearContext
  /** One context for each camera package, for what belongs to a camera. */
  packageContexts?: readonly AutoGearContext[]
  deviceCatalog?: Catalog
  existingItems?: readonly GearItem[]
  /** Entries with the `itemName` of gear that this project never wants. */
  exclusions?: readonly unknown[]
  /** How chargers are compared that don't stand alone. `rows` are those of `existingItems` that count. */
  charging?: SharedBays & { rows?: readonly GearItem[] }
}

const labelOf = ({ _packagesRaw, cameraLetters }: AutoGearContext): string | undefined => {
  const letter = cameraLetters?.get(_packagesRaw?.[0]?.id ?? '')?.letter
  return letter && cameraLabelOf(letter)
}

/** What a rule asks for; null where its triggers do not hold. */
function produce(
  rule: AutoGearRule,
  { context, packageContexts = [], deviceCatalog }: EvaluationInput,
): Suggestion[] | null {
  if (!rule.enabled) return null
  // Checked before the triggers, so a rule with an unknown part throws even where it would not
  // have matched. evaluateRules catches this and reports the message.
  const unknown = findUnknownPart(rule)
  if (unknown) throw new Error(`Unknown ${unknown.part} "${unknown.name}"`)
  const action = findComputedAction(rule.computedAction)
  if (action) {
    // An action that works per package tests its triggers against each camera's own context, so it
    // can run for one camera and not for another. Without package contexts it falls back to the
    // whole project.
    const contexts = action.perPackage && packageContexts.length ? packageContexts : [context]
    const matching = contexts.filter((candidate) => evaluateTriggerChain(rule, candidate))
    if (!matching.length) return null
    if (action.isInBays && packageContexts.length) {
      // Cameras that work side by side share their chargers.
      const _packagesRaw = matching.flatMap((candidate) => candidate._packagesRaw ?? [])
      // One call over the pooled packages of the matching cameras, so the result is reckoned for
      // them together and carries no camera label from here.
      return action.compute({ ...context, _packagesRaw }, deviceCatalog)
    }
    return matching.flatMap((candidate) => {
      // Results from the project's own context belong to no single camera and stay without a
      // label.
      const cameraAssignment = candidate === context ? undefined : labelOf(candidate)
      return action
        .compute(candidate, deviceCatalog)
        .map((item) => (cameraAssignment ? { ...item, cameraAssignment } : item))
    })
  }
  // Rules without a computed action test their triggers once, against the whole project. Null here
  // leads to the reason noMatch, while an empty list leads to noItems.
  if (!evaluateTriggerChain(rule, context)) return null
  const blocks = rule.action === 'dynamic' ? (rule.logicBlocks ?? []) : []
  return [
    ...rule.items.flatMap((item) => expandPerCamera(item, context)),
    ...blocks.flatMap((block) => runLogicBlock(block, context, deviceCatalog)),
  ].filter(({ name }) => name.trim())
}

export interface RemovedRow {
  item: GearItem
  ruleId: string
}

export interface EvaluationOutput {
  items: GeneratedItem[]
  /** Rows that remove rules take off the list; only such as rules added. */
  removedRows: RemovedRow[]
  /** What rules put on the list before and no longer ask for. */
  surplus: SurplusUnits[]
  reworded: RewordedRow[]
  /** Bays of the list's chargers that no battery needs. */
  spareBays: BaysByMount
  evaluation: RuleEvaluationResult
}

/** Older rows carry their rule inside a text. */
const isFromRule = (row: GearItem): boolean => {
  if (row.addedByRuleId) return true
  // The marker parser gets a shallow copy, so fields it might set on its argument don't reach the
  // row of the gear list.
  const copy = { ...row }
  return parseAddedByRuleMarker(copy, 'details') || parseAddedByRuleMarker(copy, 'notes')
}

/**
 * The project's context and each package context must pass. One unknown battery situation is
 * enough to hold back the surplus of chargers in evaluateRules.
 */
const knowsAllChargers = ({ context, packageContexts = [], deviceCatalog }: EvaluationInput): boolean =>
  [context, ...packageContexts].every((candidate) => knowsChargers(candidate, deviceCatalog))

/** The chargers that rules ask for, whatever the list has. One that fails says so when all rules run. */
export function wantedChargers(input: Omit<EvaluationInput, 'existingItems'>): Suggestion[] {
  const wanted = input.rules.flatMap((rule) => {
    if (!findComputedAction(rule.computedAction)?.isInBays || findUnknownPart(rule)) return []
    return produce(rule, input) ?? []
  })
  // Chargers of the same name become one entry. The Map keeps the place of the first and the
  // values of the last, so quantities are not added up.
  return [...new Map(wanted.map((item) => [nameKey(item.name), item])).values()]
}

/** Two rules may want the same gear for one reason, which is one need, or for several. */
const needOf = (item: GeneratedItem): string => `${dedupeKey(item)}::${item.notes}`

/** Runs rules one after the other. A rule that fails is reported, and the others go on. */
export function evaluateRules(input: EvaluationInput): EvaluationOutput {
  const { rules, existingItems = [], exclusions } = input
  const rows = indexRows(existingItems)
  const excluded = excludedNames(exclusions)
  const firedAt = Date.now()
  // Keys of the needs that earlier rules have already stated. A later item with the same key
  // counts as a repeat and is dropped, while different notes make it a need of its own.
  const needs = new Set<string>()
  let removedRows: RemovedRow[] = []
  const fired: string[] = []
  const unfiredRules: RuleEvaluationResult['unfiredRules'] = []
  const evaluationTrace: TraceEntry[] = []
  let items: GeneratedItem[] = []
  /** What rules ask for and the list has. */
  let listed: GeneratedItem[] = []
  let chargers: GeneratedItem[] = []

  // Takes the named gear from both sides: rows that rules put on the list, and items that earlier
  // rules in this run asked for. Rows added by hand stay. The count covers new removed rows and
  // dropped items, so one row and two items give 3.
  const takeAway = (ruleId: string, suggestions: readonly Suggestion[]): number => {
    const names = new Set(suggestions.map(({ name }) => nameKey(name)))
    const isMeant = ({ name }: { name: string }) => names.has(nameKey(name))
    const rowsBefore = removedRows.length
    for (const item of existingItems) {
      if (
        isRecord(item) &&
        isMeant(item) &&
        isFromRule(item) &&
        mayBeTaken(item) &&
        !removedRows.some((row) => row.item === item)
      )
        removedRows.push({ item, ruleId })
    }
    const kept = items.filter((item) => !isMeant(item))
    const count = items.length - kept.length + removedRows.length - rowsBefore
    // Forgetting the needs lets a later rule ask for the same gear again. This has to run before
    // the lists are filtered, since it reads the items that are about to go.
    for (const item of [...items, ...listed, ...chargers]) {
      if (isMeant(item)) needs.delete(needOf(item))
    }
    items = kept
    listed = listed.filter((item) => !isMeant(item))
    chargers = chargers.filter((item) => !isMeant(item))
    return count
  }

  for (const rule of rules.filter(isRecord) as AutoGearRule[]) {
    const trace = { ruleId: rule.id, addedCount: 0, presentCount: 0, excludedCount: 0, takenCount: 0 }
    let produced: GeneratedItem[] = []
    try {
      const suggestions = produce(rule, input)
      // A rule with a computed action adds gear even if its action says remove.
      if (rule.action === 'remove' && !rule.computedAction) {
        trace.takenCount = suggestions ? takeAway(rule.id, suggestions) : 0
      } else {
        produced = (suggestions ?? []).map(({ name, qty, category, notes, cameraAssignment }) => ({
          name: name.trim(),
          qty,
          category,
          notes,
          ...(cameraAssignment && { cameraAssignment }),
          _addedByRule: rule.id,
        }))
        const isRepeated = (item: GeneratedItem) => needs.has(needOf(item))
        const result = dedupeSuggestions(produced, rows, excluded, isRepeated)
        // Gear that is on the list already is still wanted, and compareUnits needs it to tell
        // surplus from need. It must be collected before the next loop fills needs, or each item
        // would look like a repeat of itself.
        const present = produced.filter(
          (item) => isListed(item, rows) && !excluded.has(nameKey(item.name)) && !isRepeated(item),
        )
        for (const item of [...result.deduped, ...present]) needs.add(needOf(item))
        // A rule below the one that takes it away wants it again: what a run adds, the next must not remove.
        const wanted = new Set(present.map(({ name }) => nameKey(name)))
        removedRows = removedRows.filter(({ item }) => ![...rowNames(item)].some((name) => wanted.has(name)))
        const isInBays = findComputedAction(rule.computedAction)?.isInBays
        // Chargers are kept apart because compareChargers weighs them by their bays, not row by
        // row.
        if (isInBays) chargers.push(...result.deduped, ...present)
        else {
          items.push(...result.deduped)
          listed.push(...present)
          trace.addedCount = result.deduped.length
        }
        trace.presentCount = result.removedCount + result.duplicateCount
        trace.excludedCount = result.excludedCount
      }
      // A rule counts as fired if it produced items, even when all of them were on the list or
      // excluded. A remove rule that matched but took nothing ends up under noItems.
      if (produced.length || trace.takenCount) fired.push(rule.id)
      else unfiredRules.push({ ruleId: rule.id, reason: suggestions ? 'noItems' : 'noMatch' })
    } catch (error) {
      const errorMessage = error instanceof Error ? error.message : String(error)
      unfiredRules.push({ ruleId: rule.id, reason: 'error', errorMessage })
    }
    evaluationTrace.push({ ...trace, produced })
  }
  const held = existingItems.filter(isRecord) as GearItem[]
  // Rows of charger rules would look like surplus to compareUnits, which gets no chargers among
  // the wanted items, so they are left out there.
  const isCharger = ({ addedByRuleId }: GearItem) =>
    !!findComputedAction(rules.find(({ id }) => id === addedByRuleId)?.computedAction)?.isInBays
  const units = compareUnits(
    items,
    listed,
    held.filter((row) => !isCharger(row)),
  )
  const { charging } = input
  const bays = compareChargers(chargers, charging?.rows ?? held, input.deviceCatalog, charging)
  items = [...units.missing, ...bays.missing]
  const removed = new Set(removedRows.map(({ item }) => item))
  // Only rows that mayLeave accepts can be reported as surplus or reworded. Rows that a remove
  // rule already took are left out, so they aren't reported twice.
  const leaving = new Set(
    held.filter((row) => !removed.has(row) && mayLeave(row, rules, excluded)).map(({ id }) => id),
  )
  // Who knows what a failed rule would have asked for.
  const isKnown = !unfiredRules.some(({ reason }) => reason === 'error')
  // One failed rule empties both surplus and reworded, since its gear could be the very rows in
  // question. Missing items and removed rows are still reported.
  const surplus = [...units.surplus, ...(knowsAllChargers(input) ? bays.surplus : [])].filter(
    ({ id }) => isKnown && leaving.has(id),
  )
  const reworded = units.reworded.filter(
    ({ id }) => isKnown && leaving.has(id) && !surplus.some((entry) => entry.id === id),
  )
  // Counted again from the final items, because the comparisons may have dropped or changed what
  // the loop added, and chargers join the items only after it.
  for (const trace of evaluationTrace)
    trace.addedCount = items.filter(({ _addedByRule }) => _addedByRule === trace.ruleId).length
  const ruleMatches = fired.map((ruleId) => {
    const own = itemsOfRule(items, ruleId)
    return { ruleId, itemCount: own.length, firedAt, items: own }
  })
  return {
    items,
    removedRows,
    surplus,
    reworded,
    spareBays: bays.spare,
    evaluation: { ruleMatches, unfiredRules, evaluationTrace },
  }
}
