/**
 * Sorts lighting gear into symbol categories and sizes by searching its texts for known words. A
 * caller first gets a category from the rules for lamps or for modifiers, then hands it to
 * classifyFixtureSize, which applies different words and watt limits to each group of categories.
 * The rules run from top to bottom and the first hit wins, so their order is part of the result.
 * Texts must arrive in small letters, because the search minds case.
 */
export const fixtureCategories = [
  'pixel_tube',
  'tube',
  'mat',
  'strip_cyc',
  'panel',
  'par',
  'ring_light',
  'ellipsoidal',
  'fresnel',
  'directional',
  'cob',
  'spot',
  'bulb',
  'default',
] as const
export const gripCategories = [
  'frame',
  'silk',
  'net_single',
  'net_double',
  'scrim',
  'flag',
  'floppy',
] as const
export const modifierCategories = [
  'softbox_round',
  'softbox_rect',
  'grid_tube',
  'grid_rect',
  'modifier_fresnel',
  ...gripCategories,
] as const

export type GripCategory = (typeof gripCategories)[number]
/**
 * Derived from the lists, so a new entry there widens this type, and the table of drawings doesn't
 * compile until it has that category too.
 */
export type FixtureCategory = (typeof fixtureCategories)[number] | (typeof modifierCategories)[number]
export type FixtureSize = 'small' | 'medium' | 'large' | 'xlarge' | 'xxlarge' | 'huge'

const lightSizes: readonly FixtureSize[] = ['small', 'medium', 'large']
const gripSizes: readonly FixtureSize[] = [...lightSizes, 'xlarge', 'xxlarge', 'huge']

/**
 * The cast lets includes take any string; a true result narrows the type for the caller.
 */
export const isGrip = (category: string): category is GripCategory =>
  (gripCategories as readonly string[]).includes(category)

/** The sizes in which the symbol of a category is drawn. */
export const sizesOf = (category: string): readonly FixtureSize[] =>
  isGrip(category) ? gripSizes : lightSizes

/**
 * Finds a word inside longer ones too: "spotlight" has "spot".
 */
const has = (text: string, ...words: string[]) => words.some((word) => text.includes(word))

/** Type and name in small letters. */
export function classifyFixtureType(type: string, name: string): FixtureCategory {
  // Must come before the tube rule, since "pixel tube" also contains "tube".
  if (has(type, 'pixel bar', 'pixel tube') || has(name, 'infinibar', 'pixel')) return 'pixel_tube'
  if (has(type, 'tube') || has(name, 'tube')) return 'tube'
  if (has(type, 'mat', 'flex')) return 'mat'
  if (has(type, 'strip', 'cyc') || has(name, 'cyc', 'strip light')) return 'strip_cyc'
  if (has(type, 'panel', 'modular', 'brick', 'soft light')) return 'panel'
  if (has(type, 'par') || has(name, ' par ', 'triplepar')) return 'par'
  if (has(type, 'ring light', 'ring-light') || has(name, 'ring light', 'halo ring')) return 'ring_light'
  if (has(type, 'ellipsoidal', 'profile') || has(name, 'source four', 'lustr')) return 'ellipsoidal'
  // Lamp technology counts only after the shapes above: "tungsten par" is already a par.
  if (has(type, 'fresnel', 'tungsten', 'hmi')) return 'fresnel'
  if (has(type, 'directional') || has(name, 'orbiter', 'electro storm')) return 'directional'
  if (has(type, 'cob')) return 'cob'
  if (has(type, 'spot', 'point source')) return 'spot'
  return has(type, 'bulb', 'mini') || has(name, 'bulb') ? 'bulb' : 'default'
}

export function classifyModifierType(type: string, name: string): FixtureCategory {
  // Softboxes come before grids, so a softbox with "grid" in its name stays a softbox.
  if (has(type, 'softbox', 'snapbag') || has(name, 'dome')) {
    return has(type, 'circular', 'octa', 'lantern') || has(name, 'dome', 'octa')
      ? 'softbox_round'
      : 'softbox_rect'
  }
  if (has(type, 'grid', 'eggcrate') || has(name, 'grid'))
    return has(type, 'tube') || has(name, 'tube') ? 'grid_tube' : 'grid_rect'
  if (has(type, 'lantern') || has(name, 'lantern')) return 'softbox_round'
  if (has(type, 'fresnel') || has(name, 'fresnel 2x', 'f10')) return 'modifier_fresnel'
  if (has(type, 'flag', 'net', 'silk', 'butterfly') || has(name, 'frame')) {
    if (has(name, 'floppy')) return 'floppy'
    if (has(type, 'butterfly') || has(name, 'frame')) return 'frame'
    if (has(type, 'silk') || has(name, 'silk')) return 'silk'
    // Type and name are joined, so type "net" with name "double net" gives net_double.
    if (has(type, 'net') || has(name, 'net'))
      return has(`${type} ${name}`, 'double') ? 'net_double' : 'net_single'
    return 'flag'
  }
  return has(type, 'spot') ? 'spot' : 'softbox_round'
}

const tubes: ReadonlySet<string> = new Set(['tube', 'pixel_tube', 'grid_tube'])
const surfaces: ReadonlySet<string> = new Set(['panel', 'mat', 'softbox_rect', 'grid_rect', 'strip_cyc'])
const roundModifiers: ReadonlySet<string> = new Set(['softbox_round', 'modifier_fresnel'])

/** Dimensions and name in small letters, "×" written as "x". */
export function classifyFixtureSize(
  category: string,
  dimensions: string,
  name: string,
  watts: number,
): FixtureSize {
  // Small wins if both hold, and neither gives medium.
  const pick = (isSmall: boolean, isLarge: boolean): FixtureSize => {
    if (isSmall) return 'small'
    if (isLarge) return 'large'
    return 'medium'
  }
  if (tubes.has(category)) {
    return pick(
      has(dimensions, '550mm', '2ft', '2 ft') || has(name, 'helios'),
      has(dimensions, '2031mm', '8ft', '8 ft', '2m') || has(name, 'hyperion'),
    )
  }
  // 0 W means unknown and leaves the size to the name. A panel of 149 W is small, 150 W medium,
  // 600 W large.
  if (surfaces.has(category)) {
    return pick(
      has(name, '1x1', 'small', 's30') || (watts > 0 && watts < 150),
      has(name, 's360', 'nova p600c', 'large', '54x72') || watts >= 600,
    )
  }
  if (roundModifiers.has(category)) {
    return pick(
      has(name, 'mini', 'small', '2x') || has(dimensions, '2ft'),
      has(name, '150', 'large', 'f10') || has(dimensions, '5ft'),
    )
  }
  // Grip goes by its dimensions alone: "6x6" is xlarge, and unknown or empty ones are medium.
  if (isGrip(category)) {
    if (has(dimensions, '18x24', '16x22')) return 'small'
    if (has(dimensions, '24x36', '2x3')) return 'medium'
    if (has(dimensions, '4x4', '48x48')) return 'large'
    if (has(dimensions, '6x6', '6 x 6')) return 'xlarge'
    if (has(dimensions, '8x8', '8 x 8')) return 'xxlarge'
    return has(dimensions, '12x12', '12 x 12') ? 'huge' : 'medium'
  }
  // The limits differ from those of surfaces: 150 W is still small, 400 W medium, 401 W large.
  // Unknown categories end here as well.
  return category === 'bulb' ? 'medium' : pick(watts > 0 && watts <= 150, watts > 400)
}
