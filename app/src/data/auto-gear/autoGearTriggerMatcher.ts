/*
 * Decides whether a rule fires for what is known about a project. `evaluateTriggerChain` asks
 * `matchTrigger` for the verdict of each trigger it needs and joins them into one. A verdict comes
 * from the facts that `factsOf` assigns to the trigger's type, compared in the way its match mode
 * says. Neither the rule nor the context is changed.
 */
import { nameKey } from '@/shared/utils/shape'
import type { AutoGearContext } from './autoGearContext'
import type { AutoGearRule, AutoGearTrigger } from './autoGearSchema'
import { isTriggerType, type TriggerTypeKey } from './triggerTypes'

/**
 * "always" is no field of the context and stands for a fact that is true everywhere.
 */
type Fact = 'always' | keyof AutoGearContext

/** Where the context answers each question. */
const factsOf: Readonly<Record<TriggerTypeKey, readonly Fact[]>> = {
  always: ['always'],
  scenario: ['scenarios'],
  shootingDays: ['shootingDays'],
  crewMember: ['crewMembers'],
  crewRole: ['crewRoles'],
  camera: ['cameras'],
  monitor: ['monitors'],
  mattebox: ['matteboxes'],
  viewfinder: ['viewfinders'],
  wireless: ['wireless', 'gearListWirelessTx'],
  lensControl: ['lensControl'],
  tripodHead: ['tripodHeads'],
  tripodBowl: ['tripodBowls'],
  tripodType: ['tripodTypes'],
  videoDistribution: ['videoDistribution'],
  batteryMount: ['batteryMounts'],
  powerInput: ['powerInputTypes'],
  videoOutput: ['videoOutputTypes'],
  videoInput: ['videoInputTypes'],
  fizConnector: ['fizConnectorTypes'],
  cameraWeight: ['cameraWeightKg'],
  mediaSlot: ['mediaSlotTypes', 'storageMediaResolved'],
  recordingResolution: ['recordingResolutions'],
  codec: ['codecs'],
  sensorMode: ['sensorModes'],
  aspectRatio: ['aspectRatios'],
  baseFrameRate: ['baseFrameRates'],
  recordingFrameRate: ['recordingFrameRates'],
  slowMotion: ['slowMotion'],
  lens: ['lenses', 'lensSeries'],
  filter: ['filters'],
  cameraHandle: ['cameraHandles'],
  viewfinderExtension: ['viewfinderExtensions'],
}

/** The fields of the context that a trigger reads. */
export const triggerFacts = (type: unknown): readonly string[] => (isTriggerType(type) ? factsOf[type] : [])

/**
 * Entries that are objects count by their `type`, plain ones as they are. This runs on the entries
 * of each list, not just on filters.
 */
const filterName = (value: unknown): unknown =>
  typeof value === 'object' && value !== null ? (value as { type?: unknown }).type : value

/** Everything that the context says about a trigger's question; empty where it says nothing. */
function answers(type: TriggerTypeKey, context: Partial<AutoGearContext>): unknown[] {
  return factsOf[type].flatMap((fact) => {
    const value = fact === 'always' ? true : context[fact]
    // Lists give their entries and single values a list of one. Anything falsy gives nothing, so a
    // weight of 0 counts as unknown.
    if (Array.isArray(value)) return value.map(filterName).filter((entry) => entry !== '')
    return value ? [value] : []
  })
}

/** The verdict of one trigger; a context that lacks the fact counts as one that has none. */
export function matchTrigger(trigger: AutoGearTrigger, context: Partial<AutoGearContext>): boolean {
  const { type, matchMode, values, numericValue } = trigger
  if (type === 'always') return true
  // Stored data can hold a type that the table lacks, and looking up its facts would throw.
  if (!isTriggerType(type)) return false
  const found = answers(type, context)
  const isChosen = (value: unknown) => found.some((entry) => nameKey(entry) === nameKey(value))
  switch (matchMode) {
    case 'any':
      return values.some(isChosen)
    case 'all':
      // `every` is true for an empty list, so without the length check a trigger with no values
      // would hold for each project.
      return values.length > 0 && values.every(isChosen)
    // The largest number counts here and the smallest for "lt": with 2 and 9, both "over 5" and
    // "under 5" hold. The 0 keeps an empty list from giving -Infinity. The limit itself does not
    // count, so 5 is not over 5.
    case 'gt':
      return Math.max(0, ...found.map(Number)) > numericValue
    case 'lt':
      // Nothing known is not little: a project without dates has no short shoot.
      return found.length > 0 && Math.min(...found.map(Number)) < numericValue
    case 'present':
      return found.length > 0
    case 'absent':
      return found.length === 0
    default:
      return false
  }
}

/** Joins the triggers from left to right, without precedence. */
export function evaluateTriggerChain(
  rule: AutoGearRule | null | undefined,
  context: Partial<AutoGearContext>,
): boolean {
  // A rule without triggers never fires; one meant for every project needs an "always" trigger.
  if (typeof rule !== 'object' || !rule?.enabled || !rule.triggers?.length) return false
  const [first, ...others] = rule.triggers
  // The operator of the first trigger is ignored, even "not", as there is no earlier result to
  // join.
  let result = matchTrigger(first as AutoGearTrigger, context)
  // "A or B and C" means "(A or B) and C": with only A true, the result is false.
  for (const trigger of others) {
    // A function, so that "and", "or" and "not" can skip the match once the result is settled;
    // "xor" needs it each time.
    const verdict = () => matchTrigger(trigger, context)
    switch (trigger.logicOperator ?? 'and') {
      case 'and':
        result &&= verdict()
        break
      case 'or':
        result ||= verdict()
        break
      case 'xor':
        result = result !== verdict()
        break
      // Means "and not": it can turn a true result false, but never a false one true.
      case 'not':
        result &&= !verdict()
        break
    }
  }
  return result
}
