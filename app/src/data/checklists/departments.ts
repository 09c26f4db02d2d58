/** Ends a word: "red" is a camera, "redhead" a lamp. */
const end = '(?![\\p{L}\\p{N}])'

const patterns = {
  Camera: `camera|alexa|red${end}|sony|arri|blackmagic|canon c\\d|bmpcc`,
  Lighting: 'light|led|hmi|fresnel|skypanel|kinoflo|tungsten|dedolight|aputure|litepanels',
  Grip: 'grip|dolly|tripod|slider|jib|c-stand|flag|bounce|diff',
  Audio: `audio|sound|microphone|mic${end}|boom|lav|wireless.*audio|sound\\s*devices|sennheiser|rode`,
  Lenses: 'lens|optic|prime|zoom|anamorphic|spherical',
  Monitors: 'monitor|evf|viewfinder|smallhd|atomos',
  'Media/Data': 'media|ssd|card|cfast|cfexpress|dit|data',
  Power: 'battery|power|v-mount|b-mount|block.*battery|gold.*mount|anton.*bauer',
  'Wireless Video': 'wireless.*video|teradek|bolt|transmitter|receiver',
  Stabilization: 'gimbal|steadicam|stabiliz|ronin|movi',
  'FIZ/Follow Focus': 'fiz|follow.*focus|focus.*motor|cforce|preston|arri\\s+wcu|hand.*controller',
}

export type ChecklistDepartment = keyof typeof patterns

const departments = Object.entries(patterns).map(
  ([name, pattern]) => [name as ChecklistDepartment, new RegExp(pattern, 'iu')] as const,
)

/** The departments whose gear a text speaks of. */
export const detectChecklistDepartments = (text: string): ChecklistDepartment[] =>
  departments.flatMap(([name, pattern]) => (pattern.test(text) ? name : []))
