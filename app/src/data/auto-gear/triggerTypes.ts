/**
 * Defines what a rule can ask of a project and how each question may be compared. TRIGGER_TYPES is
 * the one table: the key type, the check for unknown keys and the two sets at the end all derive
 * from it. An entry gets its modes from one of the shared lists below, and the sets recognise it
 * by that very list.
 */
export type MatchMode = 'any' | 'all' | 'gt' | 'lt' | 'present' | 'absent'
/**
 * The annotation rejects a wrong mode but not a missing one, so a mode added to the type has to be
 * added here too.
 */
export const matchModes: readonly MatchMode[] = ['any', 'all', 'gt', 'lt', 'present', 'absent']

export type TriggerCategory = 'context' | 'crew' | 'device' | 'property' | 'requirements'

export interface TriggerType {
  /** English; screens look it up in "autoGear.triggerTypes". */
  label: string
  category: TriggerCategory
  /** The first is the default. */
  matchModes: readonly MatchMode[]
}

/**
 * The order counts, as the first mode is the default: "any" here, "gt" for numbers and "present"
 * for presence.
 */
const choice: readonly MatchMode[] = ['any', 'all', 'present', 'absent']
const number: readonly MatchMode[] = ['gt', 'lt']
const presence: readonly MatchMode[] = ['present', 'absent']

const type = (label: string, category: TriggerCategory, modes = choice): TriggerType => ({
  label,
  category,
  matchModes: modes,
})

/** What a rule can ask of a project. */
export const TRIGGER_TYPES = {
  always: type('Always', 'context', ['any']),
  scenario: type('Scenario', 'context'),
  shootingDays: type('Shooting Days', 'context', number),

  crewMember: type('Crew Member', 'crew'),
  crewRole: type('Crew Role', 'crew'),

  camera: type('Camera', 'device'),
  monitor: type('Monitor', 'device'),
  mattebox: type('Matte Box', 'device'),
  viewfinder: type('Viewfinder', 'device'),
  wireless: type('Wireless', 'device'),
  lensControl: type('Lens Control', 'device'),
  tripodHead: type('Tripod Head', 'device'),
  tripodBowl: type('Tripod Bowl', 'device'),
  tripodType: type('Tripod Type', 'device'),
  videoDistribution: type('Video Distribution', 'device'),

  batteryMount: type('Battery Mount', 'property'),
  powerInput: type('Power Input', 'property'),
  videoOutput: type('Video Output', 'property'),
  videoInput: type('Video Input', 'property'),
  fizConnector: type('FIZ Connector', 'property'),
  cameraWeight: type('Camera Weight', 'property', number),
  mediaSlot: type('Media Slot', 'property'),

  recordingResolution: type('Recording Resolution', 'requirements'),
  codec: type('Codec', 'requirements'),
  sensorMode: type('Sensor Mode', 'requirements'),
  aspectRatio: type('Aspect Ratio', 'requirements'),
  baseFrameRate: type('Base Frame Rate', 'requirements'),
  recordingFrameRate: type('Recording Frame Rate', 'requirements', number),
  slowMotion: type('Slow Motion', 'requirements', presence),
  lens: type('Lens', 'requirements'),
  filter: type('Filter', 'requirements'),
  cameraHandle: type('Camera Handle', 'requirements'),
  viewfinderExtension: type('Viewfinder Extension', 'requirements', presence),
} satisfies Record<string, TriggerType>

/**
 * The table is checked with "satisfies" rather than annotated, which keeps its literal keys. With
 * an annotation this would be plain string.
 */
export type TriggerTypeKey = keyof typeof TRIGGER_TYPES

/**
 * Object.hasOwn keeps inherited names such as "toString" from passing as a type.
 */
export const isTriggerType = (key: unknown): key is TriggerTypeKey =>
  typeof key === 'string' && Object.hasOwn(TRIGGER_TYPES, key)

/**
 * Compares the lists by identity, not by content. An entry with its own ['gt', 'lt'] instead of
 * the shared constant would be missing from the set.
 */
const keysWith = (modes: readonly MatchMode[]): ReadonlySet<string> =>
  new Set(
    Object.entries<TriggerType>(TRIGGER_TYPES)
      .filter(([, { matchModes }]) => matchModes === modes)
      .map(([key]) => key),
  )

/** Types that compare a number, and types that only ask whether there is something. */
export const numericTriggerTypes = keysWith(number)
/**
 * Holds slowMotion and viewfinderExtension. Types with the modes of choice can ask for presence as
 * well, but are not in it.
 */
export const presenceTriggerTypes = keysWith(presence)
