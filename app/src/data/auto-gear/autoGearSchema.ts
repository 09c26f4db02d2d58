import { ruleNamesIn, withoutRuleMarkers } from '@/data/projects'
import { generateId } from '@/shared/utils/generateId'
import { unitsOfRow } from '@/shared/utils/mostOfRow'
import { isRecord, ownValue } from '@/shared/utils/plain'
import { list, text } from '@/shared/utils/shape'
import type { OpenRecord } from '@/types'
import { convertLegacyBatteryRule, type LogicBlock } from './logicBlocks'
import { isTriggerType, type MatchMode, matchModes, TRIGGER_TYPES, type TriggerTypeKey } from './triggerTypes'

export type LogicOperator = 'and' | 'or' | 'xor' | 'not'
const logicOperators: readonly LogicOperator[] = ['and', 'or', 'xor', 'not']

export interface AutoGearTrigger extends OpenRecord {
  type: TriggerTypeKey
  matchMode: MatchMode
  values: unknown[]
  numericValue: number
  /** How the trigger joins the result of those before it. */
  logicOperator: LogicOperator
  /** What came in these fields and this version does not know. Its rule waits: nobody knows what it asks. */
  unknown?: Partial<Record<'type' | 'matchMode' | 'logicOperator', unknown>>
}

export interface RuleItem extends OpenRecord {
  name: string
  qty: number
  category: string
  notes: string
  /** Set where each camera package gets a copy. */
  perCamera?: { nameTemplate?: string; minCount?: number }
  mode?: unknown
}

const ruleActions = ['add', 'remove', 'dynamic'] as const
type RuleAction = (typeof ruleActions)[number]

/** IF the triggers hold, THEN gear comes onto the list or leaves it. */
export interface AutoGearRule extends OpenRecord {
  id: string
  /** May be empty: then screens name the rule by what it does. */
  name: string
  enabled: boolean
  _schemaVersion: 2
  triggerCombinator: string
  triggers: AutoGearTrigger[]
  /** "dynamic" rules compute quantities from logic blocks. */
  action: RuleAction
  /** An action that came and this version does not know, as with triggers. */
  unknown?: { action: unknown }
  items: RuleItem[]
  /** The suggestion that such a rule computes, such as "suggestChargers"; it has no items of its own. */
  computedAction?: string
  logicBlocks?: LogicBlock[]
}

const defaultTrigger = (): AutoGearTrigger => ({
  type: 'scenario',
  matchMode: 'any',
  values: [],
  numericValue: 0,
  logicOperator: 'and',
})

export const alwaysTrigger = (): AutoGearTrigger => ({ ...defaultTrigger(), type: 'always' })

export function normalizeTrigger(value: unknown): AutoGearTrigger {
  if (!isRecord(value)) return defaultTrigger()
  const { unknown, ...rest } = value
  // What an older version did not know, this one may.
  const asked: OpenRecord = { ...rest, ...(isRecord(unknown) && unknown) }
  if (asked.logicOperator === 'either') asked.logicOperator = 'or'
  const type = isTriggerType(asked.type) ? asked.type : 'scenario'
  const known = {
    type,
    matchMode: matchModes.includes(asked.matchMode as MatchMode)
      ? (asked.matchMode as MatchMode)
      : (TRIGGER_TYPES[type].matchModes[0] ?? 'any'),
    logicOperator: logicOperators.includes(asked.logicOperator as LogicOperator)
      ? (asked.logicOperator as LogicOperator)
      : 'and',
  }
  const others = Object.entries(known).flatMap(([field, word]) =>
    asked[field] && asked[field] !== word ? [[field, asked[field]]] : [],
  )
  return {
    ...asked,
    ...known,
    values: Array.isArray(asked.values) ? asked.values : [],
    numericValue: typeof asked.numericValue === 'number' ? asked.numericValue : 0,
    ...(others.length > 0 && { unknown: Object.fromEntries(others) }),
  }
}

/** The start of a rule that a person makes. */
export const newRule = (): AutoGearRule => ({
  id: generateId(),
  name: '',
  enabled: true,
  _schemaVersion: 2,
  triggerCombinator: 'and',
  triggers: [alwaysTrigger()],
  action: 'add',
  items: [],
})

function normalizeItem(value: unknown): RuleItem[] {
  if (!isRecord(value)) return []
  return [
    {
      ...value,
      name: text(value.name),
      qty: unitsOfRow(value.qty ?? value.quantity),
      category: text(value.category),
      notes: text(value.notes),
    },
  ]
}

/** One rule in the current form, from a rule that holds at most one action. */
function toRule(value: OpenRecord): AutoGearRule {
  const { addItems, computedActions, computedAction, unknown, ...rule } = value
  const { logicBlocks } = rule
  const action = ownValue(unknown, 'action') ?? rule.action
  const isKnown = ruleActions.includes(action as RuleAction)
  return {
    ...rule,
    id: text(rule.id) || generateId(),
    name: text(rule.name),
    enabled: rule.enabled !== false,
    _schemaVersion: 2,
    triggerCombinator: text(rule.triggerCombinator) || 'and',
    triggers: list(rule.triggers).map(normalizeTrigger),
    action: isKnown ? (action as RuleAction) : 'add',
    ...(!!action && !isKnown && !text(computedAction) && { unknown: { action } }),
    items: list(rule.items ?? addItems).flatMap(normalizeItem),
    ...(text(computedAction) && { computedAction: text(computedAction) }),
    ...(logicBlocks !== undefined && {
      logicBlocks: list(logicBlocks)
        .filter(isRecord)
        .map((block) => {
          const { sources, ...next } = convertLegacyBatteryRule(block)
          return {
            ...next,
            id: text(next.id) || generateId(),
            sources: sources.filter(isRecord),
          } as LogicBlock
        }),
    }),
  }
}

/** Splits a rule of the first form, which could add items and compute several suggestions at once. */
export function computedActionsToRules(
  legacy: OpenRecord,
  convert: (rule: OpenRecord) => AutoGearRule,
): AutoGearRule[] {
  const { computedActions, ...rest } = legacy
  const rules = list(legacy.addItems).length ? [convert(rest)] : []
  for (const action of list(computedActions).filter((name) => typeof name === 'string')) {
    rules.push({
      id: `${text(legacy.id) || 'rule'}-computed-${action}`,
      name: text(legacy.name) ? `${legacy.name} (${action})` : action,
      enabled: legacy.enabled !== false,
      _schemaVersion: 2,
      triggerCombinator: 'and',
      triggers: [alwaysTrigger()],
      computedAction: action,
      action: 'add',
      items: [],
    })
  }
  return rules
}

/** A rule of the first form asked for nothing: it always fired. */
const convertLegacyRule = (rule: OpenRecord): AutoGearRule =>
  toRule({ ...rule, triggers: list(rule.triggers).length ? rule.triggers : [alwaysTrigger()] })

const isLegacy = (rule: OpenRecord): boolean =>
  rule._schemaVersion !== 2 && (Array.isArray(rule.addItems) || Array.isArray(rule.computedActions))

/** Rules are never changed in place: what was brought into shape once gives the same objects again. */
const inShape = new WeakMap<object, AutoGearRule[]>()

function shape(rule: OpenRecord): AutoGearRule[] {
  let rules = inShape.get(rule)
  if (!rules) {
    rules = isLegacy(rule) ? computedActionsToRules(rule, convertLegacyRule) : [toRule(rule)]
    inShape.set(rule, rules)
    for (const result of rules) inShape.set(result, [result])
  }
  return rules
}

/** Rules of any age and source in the current form; what is no rule is left out, and no id comes twice. */
export function normalizeRules(rules: unknown): AutoGearRule[] {
  const seen = new Set<string>()
  return list(rules)
    .filter(isRecord)
    .flatMap(shape)
    .map((rule) => {
      const next = seen.has(rule.id) ? { ...rule, id: generateId() } : rule
      seen.add(next.id)
      return next
    })
}

/**
 * Older rows name the rule that added them inside a text: moves it into the row's own fields. Such a row does not
 * know the rule's id, so the name stands for it.
 */
export function parseAddedByRuleMarker(item: unknown, field: string): boolean {
  if (!isRecord(item) || (item.addedByRuleId ?? item.addedByRuleName ?? null) !== null) return false
  const [name] = ruleNamesIn(item[field])
  if (!name) return false
  item[field] = withoutRuleMarkers(item[field])
  item.addedByRuleName = name
  item.addedByRuleId = name
  return true
}
