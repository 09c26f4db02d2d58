/**
 * Holds fixed tables of gammas and colour spaces and looks a camera up in them. Each table is
 * written once as gamma-to-spaces pairs, from which science derives the two flat lists, so the
 * three fields agree. resolveColorScience then asks the table by camera name before the one by
 * brand. Tables are shared between entries and handed out uncopied, hence the readonly types.
 */
export interface ColorScience {
  colorSpaces: readonly string[]
  gammas: readonly string[]
  /** The colour spaces that go with a gamma. */
  gammaToColorSpaces: Readonly<Record<string, readonly string[]>>
}

/** Lists each gamma with its colour spaces, in the order in which they are offered. */
function science(pairs: Readonly<Record<string, readonly string[]>>): ColorScience {
  // The Set keeps the first place of a repeated space: for Sony, 'Rec. 709' stands under both
  // 'S-Cinetone' and 'Rec. 709' but is listed once, after 'S-Gamut'.
  return {
    gammas: Object.keys(pairs),
    colorSpaces: [...new Set(Object.values(pairs).flat())],
    gammaToColorSpaces: pairs,
  }
}

/**
 * Spread into the tables below; where the spread stands decides the place of its gamma in the
 * list.
 */
const rec709 = { 'Rec. 709': ['Rec. 709'] }
const hlg = { HLG: ['Rec. 2020'] }

const logC3 = science({ LogC3: ['ARRI Wide Gamut 3'], ...rec709 })
const logC4 = science({ LogC4: ['ARRI Wide Gamut 4'], ...rec709 })

const byBrand = new Map<string, Partial<ColorScience>>([
  ['ARRI', logC3],
  ['RED', science({ Log3G10: ['REDWideGamutRGB'], 'BT.1886': ['Rec. 709'], ...hlg })],
  [
    'Sony',
    science({
      'S-Log3': ['S-Gamut3.Cine', 'S-Gamut3'],
      'S-Log2': ['S-Gamut'],
      'S-Cinetone': ['Rec. 709'],
      ...rec709,
      ...hlg,
    }),
  ],
  [
    'Canon',
    science({
      'Canon Log 2': ['Cinema Gamut', 'Rec. 2020', 'Rec. 709'],
      'Canon Log 3': ['Cinema Gamut', 'Rec. 2020', 'Rec. 709'],
      'Wide DR': ['Rec. 709', 'Rec. 2020'],
      ...rec709,
      PQ: ['Rec. 2020'],
      ...hlg,
    }),
  ],
  ['Blackmagic Design', science({ 'Blackmagic Design Film': ['Blackmagic Wide Gamut'], ...rec709 })],
  ['Panasonic', science({ 'V-Log': ['V-Gamut'], 'Cinelike D2': ['Rec. 709'], ...rec709, ...hlg })],
  ['DJI', science({ 'D-Log': ['D-Gamut'], ...rec709, ...hlg })],
  ['Nikon', science({ 'N-Log': ['Rec. 2020'], ...rec709, ...hlg })],
  ['Fujifilm', science({ 'F-Log2': ['F-Gamut'], 'F-Log': ['F-Gamut'], ...rec709, ...hlg })],
  ['Z CAM', science({ 'Z-Log2': ['Rec. 2020', 'Rec. 709'], ...rec709, ...hlg })],
])

/**
 * Keys are full camera names and must match exactly; another ARRI name falls through to the
 * brand's LogC3 table.
 */
const byCamera = new Map<string, Partial<ColorScience>>([
  ['ARRI ALEXA 35', logC4],
  ['ARRI ALEXA 35 Xtreme', logC4],
  ['ARRI ALEXA 265', logC4],
  // Film has neither until it is scanned.
  ...['ARRICAM LT', 'ARRICAM ST', 'ARRIFLEX 435 Xtreme', 'ARRIFLEX 416'].map(
    (name): [string, Partial<ColorScience>] => [name, science({})],
  ),
])

/** The colour spaces and gammas of a camera, else of its brand; undefined when neither is listed. */
export function resolveColorScience(
  camera: { name?: string; brand?: string } | null | undefined,
): ColorScience | undefined {
  const own = byCamera.get(camera?.name ?? '')
  const brand = byBrand.get(camera?.brand ?? '')
  if (!own && !brand) return undefined
  // Only a missing field falls back to the brand, as ?? lets an empty list stand: 'ARRICAM LT'
  // with brand 'ARRI' gives no gammas instead of LogC3.
  return {
    colorSpaces: own?.colorSpaces ?? brand?.colorSpaces ?? [],
    gammas: own?.gammas ?? brand?.gammas ?? [],
    gammaToColorSpaces: own?.gammaToColorSpaces ?? brand?.gammaToColorSpaces ?? {},
  }
}
