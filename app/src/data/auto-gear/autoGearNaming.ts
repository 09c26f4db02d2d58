/*
 * Turns rules and their parts into the texts that screens show, and sorts rules into sections.
 * Most labels go through the translate function with an English fallback, so a missing translation
 * still gives readable text, at worst the bare key. ruleName builds on autoRuleName for rules
 * without a name, and summarizeTriggers and summarizeLogicBlock describe the conditions and the
 * counting. ruleSectionOf picks a section from the action, the item categories or the first
 * trigger, and inRunningOrder sorts by it, so the order of the sections also decides which rule
 * runs first.
 */
import { choiceText } from '@/data/projects'
import type { Translate } from '@/i18n'
import { fillPlaceholders } from '@/i18n/lookup'
import { formatWeight } from '@/shared/utils/formatWeight'
import { findComputedAction } from './autoGearComputed'
import { getFactoryRules } from './autoGearDefaults'
import type { AutoGearRule, AutoGearTrigger } from './autoGearSchema'
import { describeLogicBlock, filterPresets, legacySources, legacyTargets } from './logicBlocks'
import {
  isTriggerType,
  type MatchMode,
  numericTriggerTypes,
  presenceTriggerTypes,
  TRIGGER_TYPES,
} from './triggerTypes'
import { unknownCondition } from './unknownParts'

const matchModeLabels: Readonly<Record<MatchMode, string>> = {
  any: 'any of',
  all: 'all of',
  gt: 'over',
  lt: 'under',
  present: 'is present',
  absent: 'is missing',
}

/**
 * The keys match the collections that logic blocks can count in the engine. A collection without a
 * label here shows its bare key.
 */
const collectionLabels: Readonly<Record<string, string>> = {
  cameras: 'Cameras',
  monitors: 'Monitors',
  wireless: 'Wireless transmitters',
  wirelessReceivers: 'Wireless receivers',
  lensControl: 'Lens control devices',
  batteries: 'Batteries',
  lenses: 'Lenses',
}

/**
 * The check for an own property keeps a key such as "constructor" from finding something
 * inherited. Unknown keys and empty labels give back the key itself.
 */
const ownLabel = (labels: Readonly<Record<string, string>>, key: string): string =>
  (Object.hasOwn(labels, key) && labels[key]) || key

export const triggerLabel = (t: Translate, type: string): string =>
  t(`autoGear.triggerTypes.${type}`, isTriggerType(type) ? TRIGGER_TYPES[type].label : type)

/**
 * An empty mode gives an empty string without asking for a translation.
 */
export const matchModeLabel = (t: Translate, mode: string): string =>
  mode && t(`autoGear.summaryMatchModes.${mode}`, ownLabel(matchModeLabels, mode))

export const collectionLabel = (t: Translate, collection: string): string =>
  t(`autoGear.logicBlocks.collections.${collection}`, ownLabel(collectionLabels, collection))

export const filterPresetLabel = (t: Translate, collection: string, presetId: string): string =>
  t(
    `autoGear.logicBlocks.filterPresets.${presetId}`,
    filterPresets[collection]?.find(({ id }) => id === presetId)?.label ?? presetId,
  )

export const computedActionLabel = (t: Translate, action: string): string =>
  t(`autoGear.computedActions.${action}`, findComputedAction(action)?.label ?? action)

export const computedActionAbout = (t: Translate, action: string): string =>
  t(`autoGear.computedAbout.${action}`, findComputedAction(action)?.about ?? '')

export const computedActionSource = (t: Translate, action: string): string =>
  t(`autoGear.computedSources.${action}`, findComputedAction(action)?.source ?? '')

const operatorWords: Partial<Record<string, string>> = { xor: 'XOR', or: 'OR', not: 'NOT' }
/**
 * Whatever isn't listed above, an absent or unknown operator included, reads as AND.
 */
export const operatorWord = (operator: string): string => operatorWords[operator] ?? 'AND'

/** One part of a trigger chain; screens set its values in bold. */
export interface TriggerSummary {
  /** "AND" and the like; absent on the first one. */
  operator?: string
  /** What stands before the values, or the whole part where there are none. */
  text: string
  values?: string
}

/**
 * Cuts long lists and says how many are left out: four values with a limit of 3 become "a, b, c
 * +1".
 */
const shown = (values: readonly unknown[], separator: string, most: number, t: Translate): string =>
  values
    .slice(0, most)
    .map((value) => choiceText(t, String(value)))
    .join(separator) + (values.length > most ? ` +${values.length - most}` : '')

function describeTrigger(trigger: AutoGearTrigger, t: Translate) {
  const { type, matchMode, values, numericValue } = trigger
  // Has to come first, because the steps below rely on a known type and mode to find their labels.
  const unknown = unknownCondition(trigger)
  if (unknown) return { text: t('autoGear.summary.unknown', '“{name}” (unknown)', { name: unknown }) }
  const label = triggerLabel(t, type)
  const mode = matchModeLabel(t, matchMode)
  if (type === 'always') return { text: t('autoGear.summary.always', 'Always') }
  // A numeric trigger with the mode "any" goes on to the list of values below, as its numericValue
  // plays no part in that mode's text.
  if (numericTriggerTypes.has(type) && matchMode !== 'any') {
    // Camera weights are kept in kilograms, as in cameraWeightKg, and are multiplied for
    // formatWeight: 2.5 is passed on as 2500.
    return {
      text: `${label} ${mode} ${type === 'cameraWeight' ? formatWeight(numericValue * 1000) : numericValue}`,
    }
  }
  if (presenceTriggerTypes.has(type) || matchMode === 'present' || matchMode === 'absent')
    return { text: `${label} ${mode}` }
  if (!values.length) return { text: `${label} ${t('autoGear.summary.noValues', '(no values)')}` }
  return { text: mode, values: shown(values, ', ', 3, t) }
}

/**
 * The operator of the first trigger is left out, since nothing stands before it to be joined with.
 */
export const summarizeTriggers = (triggers: readonly AutoGearTrigger[], t: Translate): TriggerSummary[] =>
  triggers.map((trigger, index) => ({
    ...(index > 0 && { operator: operatorWord(trigger.logicOperator) }),
    ...describeTrigger(trigger, t),
  }))

/**
 * Ignores the key and fills the English fallback, so a rule can be named where no user language is
 * at hand.
 */
const english: Translate = (_key, fallback = '', variables) => fillPlaceholders(fallback, variables)

/** "Outdoor → Add Rain cover +1": the name of a rule that has none. */
export function autoRuleName(
  { triggers, computedAction, action, items }: AutoGearRule,
  t: Translate = english,
): string {
  // Only the first trigger goes into the name, however long the chain is.
  const [trigger] = triggers
  const label =
    trigger && !trigger.unknown && isTriggerType(trigger.type)
      ? triggerLabel(t, trigger.type)
      : t('autoGear.autoName.rule', 'Rule')
  const condition = () => {
    if (!trigger || trigger.type === 'always') return label
    // Two values are both shown, as "a & b", but three are cut to the first, as "a +2", which
    // keeps the name short.
    if (trigger.values.length) return shown(trigger.values, ' & ', trigger.values.length > 2 ? 1 : 2, t)
    return trigger.numericValue ? `${label} ${trigger.numericValue}` : label
  }
  const effect = () => {
    if (computedAction) {
      const label = computedActionLabel(t, computedAction)
      // Compares the label with the built-in one, not the language, so an action without a
      // translation also counts as English. It then shows its key without the "suggest" prefix.
      const isEnglish = label === (findComputedAction(computedAction)?.label ?? computedAction)
      return isEnglish ? computedAction.replace(/^suggest/, '') : label
    }
    const [first, ...others] = items
    // Three items give the first name and "+2". If the first item has no name, the others are not
    // looked at and the effect is a bare "Add" or "Remove".
    const gear = first?.name && first.name + (others.length ? ` +${others.length}` : '')
    if (action === 'remove') {
      return gear
        ? t('autoGear.autoName.remove', 'Remove {gear}', { gear })
        : t('autoGear.autoName.removeAny', 'Remove')
    }
    return gear ? t('autoGear.autoName.add', 'Add {gear}', { gear }) : t('autoGear.autoName.addAny', 'Add')
  }
  return `${condition()} → ${effect()}`
}

/**
 * Read once when the module loads, to tell later whether a rule still has its factory name.
 */
const factoryNames = new Map(getFactoryRules().map(({ id, name }) => [id, name]))

/** What screens call a rule. Factory rules speak the user's language until somebody renames them. */
export function ruleName(rule: AutoGearRule, t: Translate): string {
  // Only rules with a computed action are translated here. Other factory rules keep their stored
  // name, and so does a rule whose name differs from the factory's by a single letter.
  if (rule.computedAction && rule.name && factoryNames.get(rule.id) === rule.name)
    return computedActionLabel(t, rule.computedAction)
  return rule.name || autoRuleName(rule, t)
}

export const roundingMarks: ReadonlyMap<string, string> = new Map([
  ['ceil', '↑'],
  ['floor', '↓'],
  ['round', '≈'],
])

/** "Small monitors ×2 ÷ 4↑ → Bebob V98micro" */
export function summarizeLogicBlock(t: Translate, block: unknown): string {
  const summary = describeLogicBlock(block)
  if (!summary) return ''
  // An old v3 source takes its label from the legacy table. Otherwise a preset comes before the
  // collection, whose label gets the filter in brackets, and a multiplier of 1 is not written out.
  const sources = summary.sources.map(({ v3Source, collection = '', multiplier, presetId, filter }) => {
    const label =
      v3Source !== undefined
        ? t(`autoGear.logicBlocks.sources.${v3Source}`, legacySources.get(v3Source)?.label ?? v3Source)
        : presetId
          ? filterPresetLabel(t, collection, presetId)
          : collectionLabel(t, collection) + (filter ? ` (${filter.property}=${filter.value})` : '')
    return multiplier === 1 ? label : `${label} ×${multiplier}`
  })
  // An unknown rounding gets the mark for rounding up, which is also what the engine falls back to
  // when it runs the block.
  const mark = roundingMarks.get(summary.rounding ?? 'ceil') ?? roundingMarks.get('ceil')
  const divisor = summary.divisor ? ` ÷ ${summary.divisor}${mark}` : ''
  const known = summary.kind === 'v3' ? legacyTargets.get(summary.targetName) : undefined
  const target = known
    ? t(`autoGear.logicBlocks.targets.${summary.targetName}`, known.label)
    : summary.targetName
  return `${sources.join(' + ')}${divisor} → ${target}`
}

/** The texts by which a rule is found. */
export function ruleSearchFields(rule: AutoGearRule, t?: Translate): string[] {
  const { name, computedAction, triggers, items } = rule
  // Holds both the built-in English texts and, if a translate function is given, the translated
  // ones, so a search finds a rule in either language. The filter at the end drops empty names and
  // the undefined left by a missing t.
  return [
    name,
    ...(computedAction
      ? [
          findComputedAction(computedAction)?.label ?? computedAction,
          t && computedActionLabel(t, computedAction),
        ]
      : []),
    ...triggers.flatMap(({ type, values }) => [
      isTriggerType(type) ? TRIGGER_TYPES[type].label : type,
      t && triggerLabel(t, type),
      ...values.map(String),
      ...(t ? values.map((value) => choiceText(t, String(value))) : []),
    ]),
    ...items.flatMap((item) => [item.name, item.category]),
  ].filter((text): text is string => Boolean(text))
}

/** The sections of rules, in the order in which screens show them and rules run. */
export const ruleSections = [
  'Power & Charging',
  'Monitoring Support',
  'Monitoring',
  'Lens Support',
  'Smart Rules',
  'Support & Rigging',
  'Consumables',
  'Mattebox + Filter',
  'Media',
  'Context & Scenario',
  'Crew',
  'Device-Specific',
  'Device Properties',
  'Requirements',
  'Other',
] as const

export type RuleSection = (typeof ruleSections)[number]

/**
 * The first pattern that fits wins, so the order matters: an action with both "Cable" and
 * "Monitor" in its name belongs to Monitoring Support, not Monitoring.
 */
const sectionsOfAction: readonly (readonly [RegExp, RuleSection])[] = [
  [/Power|Charger/, 'Power & Charging'],
  [/Cable/, 'Monitoring Support'],
  [/Monitor|Village/, 'Monitoring'],
  [/Mattebox/, 'Lens Support'],
]

/**
 * The order of this table decides, not the order of the items. A rule with an item in Media
 * followed by one in Power still goes to Power & Charging.
 */
const sectionsOfCategories: readonly (readonly [readonly string[], RuleSection])[] = [
  [['Camera Batteries', 'Power'], 'Power & Charging'],
  [['Monitoring Support', 'Video Cables'], 'Monitoring Support'],
  [['Camera Support', 'Rigging'], 'Support & Rigging'],
  [['Consumables'], 'Consumables'],
  [['Monitoring', 'Monitors'], 'Monitoring'],
  [['Mattebox + Filter'], 'Mattebox + Filter'],
  [['Media'], 'Media'],
]

const sectionsOfTriggers: Readonly<Record<string, RuleSection>> = {
  context: 'Context & Scenario',
  crew: 'Crew',
  device: 'Device-Specific',
  property: 'Device Properties',
  requirements: 'Requirements',
}

/**
 * The action is asked first, then the item categories, then the category of the first trigger. A
 * computed action that fits no pattern goes to Smart Rules without a look at its items.
 */
export function ruleSectionOf({ computedAction, items, triggers }: AutoGearRule): RuleSection {
  if (computedAction)
    return sectionsOfAction.find(([pattern]) => pattern.test(computedAction))?.[1] ?? 'Smart Rules'
  const categories = new Set(items.map(({ category }) => category))
  const found = sectionsOfCategories.find(([names]) => names.some((name) => categories.has(name)))
  if (found) return found[1]
  const type = triggers[0]?.type
  return (isTriggerType(type) && sectionsOfTriggers[TRIGGER_TYPES[type].category]) || 'Other'
}

/** Section by section, as screens show rules and as they run. */
export const inRunningOrder = (rules: readonly AutoGearRule[]): AutoGearRule[] =>
  rules.toSorted((a, b) => ruleSections.indexOf(ruleSectionOf(a)) - ruleSections.indexOf(ruleSectionOf(b)))
