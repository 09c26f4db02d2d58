import { findComputedAction } from './autoGearComputed'
import type { AutoGearContext } from './autoGearContext'
import type { AutoGearRule } from './autoGearSchema'
import { triggerFacts } from './autoGearTriggerMatcher'
import { findUnknownPart } from './unknownParts'

/** Each fact of a context as a short text, to tell later what changed. */
export type ContextFingerprint = ReadonlyMap<string, string>

const notFacts = new Set([
  '_packagesRaw',
  '_packageIndexOffset',
  'cameraLetters',
  'cameraColors',
  'listedUnits',
])

export const fingerprintContext = (context: AutoGearContext): ContextFingerprint =>
  new Map(
    Object.entries(context)
      .filter(([field]) => !notFacts.has(field))
      .map(([field, value]) => [field, JSON.stringify(value) ?? '']),
  )

export const changedFacts = (before: ContextFingerprint, after: ContextFingerprint): ReadonlySet<string> =>
  new Set([...after.keys()].filter((field) => before.get(field) !== after.get(field)))

/** Whether a rule may ask for other gear, now that these facts changed. */
export function concernsRule(rule: AutoGearRule, changed: ReadonlySet<string>): boolean {
  const facts = [
    ...rule.triggers.flatMap(({ type }) => triggerFacts(type)),
    ...(findComputedAction(rule.computedAction)?.reads ?? []),
    ...(rule.logicBlocks ?? []).flatMap(({ sources }) => sources.map(({ collection }) => collection)),
    ...(rule.items.some(({ perCamera }) => perCamera) ? ['cameras'] : []),
  ]
  return rule.enabled && !findUnknownPart(rule) && facts.some((fact) => changed.has(fact))
}
