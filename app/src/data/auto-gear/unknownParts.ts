import type { Translate } from '@/i18n'
import { findComputedAction } from './autoGearComputed'
import type { AutoGearRule, AutoGearTrigger } from './autoGearSchema'

/** What a condition says that this version does not know: "moon", "camera nearby". Nothing where it knows all. */
export const unknownCondition = ({ type, unknown }: AutoGearTrigger): string | undefined =>
  unknown && [unknown.type ?? type, unknown.matchMode, unknown.logicOperator].filter(Boolean).join(' ')

/** An action or condition of a newer version, or of a file from elsewhere. A rule that has one never runs. */
export interface UnknownPart {
  part: 'action' | 'condition'
  name: string
}

export function findUnknownPart(rule: AutoGearRule): UnknownPart | undefined {
  const { computedAction, unknown, triggers } = rule
  const action = findComputedAction(computedAction) ? undefined : (computedAction ?? unknown?.action)
  if (action) return { part: 'action', name: String(action) }
  const name = triggers.map(unknownCondition).find(Boolean)
  return name ? { part: 'condition', name } : undefined
}

/** Why a rule did not run. */
export function failureText(t: Translate, rule: AutoGearRule | undefined, errorMessage = ''): string {
  const unknown = rule && findUnknownPart(rule)
  if (!unknown) return errorMessage
  const { part, name } = unknown
  return part === 'action'
    ? t(
        'autoGear.failure.action',
        'This version does not know the action “{name}”. Update the app, or choose another action.',
        { name },
      )
    : t(
        'autoGear.failure.condition',
        'This version does not know the condition “{name}”. Update the app, or choose another condition.',
        { name },
      )
}
