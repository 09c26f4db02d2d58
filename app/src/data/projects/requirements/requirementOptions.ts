/** What the requirements offer. The stored value is the text itself, so these are never translated in place. */
export const SCENARIOS = [
  'Indoor',
  'Outdoor',
  'Studio',
  'Tripod',
  'Handheld',
  'Easyrig',
  'Cine Saddle',
  'Steadybag',
  'Dolly',
  'Slider',
  'Steadicam',
  'Gimbal',
  'Trinity',
  'Rollcage',
  'Car Mount',
  'Car Shoot',
  'Jib',
  'Undersling mode',
  'Crane',
  'Remote Head',
  'Drone',
  'Helicopter',
  'Underwater',
  'VFX / Greenscreen',
  'Extreme cold (snow)',
  'Extreme rain',
  'Extreme heat',
  'Rain Machine',
  'Slow Motion',
  'Battery Belt',
] as const

/**
 * The wording also forms the translation key in `choiceText`: "L-Handle" gives "lHandle", so
 * rewording an entry changes its key as well.
 */
export const CAMERA_HANDLES = ['Handle Extension', 'L-Handle', 'Hand Grips'] as const

export const ASPECT_RATIOS = [
  '16:9',
  '17:9',
  '1.85:1',
  '2:1',
  '2.35:1',
  '2.39:1',
  '1.66:1',
  '4:3',
  '3:2',
  '1:1',
  '4:5',
  '9:16',
]

/**
 * Kept as text, like `baseFrameRate` in the requirements, so that a rate such as "23.976" is
 * stored exactly as it is offered.
 */
export const FRAME_RATES = ['23.976', '24', '25', '29.97', '30', '47.952', '48', '50', '59.94', '60']

export const BOWL_TYPES = ['75 mm bowl', '100 mm bowl', '150 mm bowl', 'Mitchell']

export const TRIPOD_TYPES = ['Tall legs', 'Short legs', 'Baby legs', 'High hat', 'Low mode plate']

/**
 * Shown as yes or no, but "Yes" stores the name of the bracket instead of a flag.
 */
export const VIEWFINDER_EXTENSIONS = [
  { value: '', labelKey: 'project.requirements.no', label: 'No' },
  {
    value: 'Arri VEB-3 Viewfinder Extension Bracket',
    labelKey: 'project.requirements.yes',
    label: 'Yes',
  },
] as const

/**
 * One array shared by several vests below: changing it changes the sizes of all that refer to it.
 */
const letterSizes = ['S', 'M', 'L', 'XL']

/**
 * The keys are both the names offered and the keys for finding sizes. After a rename, a project
 * that still holds the old name finds no sizes.
 */
const vestSizes = new Map<string, readonly string[]>([
  ['Easyrig Cinema Vest', ['Standard', 'Large']],
  ['Easyrig Cinema Flex Vest', ['Standard']],
  ['Easyrig Gimbalrig Vest', ['Standard', 'Large']],
  ['Easyrig Gimbal Flex Vest', ['Small', 'Standard']],
  ['Easyrig Minimax Vest', ['One Size']],
  ['Easyrig Minimax Flex Vest', ['One Size']],
  ['Steadicam Fawcett Exovest (Large)', letterSizes],
  ['Steadicam Fawcett Exovest (Small)', letterSizes],
  ['Steadicam Zephyr Vest', letterSizes],
  ['Steadicam Solo / Aero Vest', letterSizes],
  ['FlowCine xSPINE Vest', letterSizes],
  ['Arri Artemis Vest', letterSizes],
  ['Tilta Armor Man 2.0 Vest', ['S/M', 'L/XL']],
  ['Tilta Armor Man 3.0 Vest', ['S/M', 'L/XL']],
  ['Ready Rig Vest', letterSizes],
  ['GPI PRO Titan Vest', letterSizes],
  ['Walter Klassen Vest', letterSizes],
])

/**
 * Taken from the map, so each vest offered has an entry for its sizes; the order is that of the
 * entries above.
 */
export const VESTS: readonly string[] = [...vestSizes.keys()]

/**
 * Needs the exact name; an unknown vest gives an empty list, so callers can go through the result
 * without a check.
 */
export const vestSizesOf = (vest: string): readonly string[] => vestSizes.get(vest) ?? []
