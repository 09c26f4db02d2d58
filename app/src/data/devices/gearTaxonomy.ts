/*
 * Files any description of gear under one category slug and sorts categories for display.
 * classifyGearCategory asks the most reliable field first: lights go by type and name, then come
 * subcategory and category through fixed maps, then the keywords in the name, and at last a
 * fallback. GEAR_CATEGORIES serves several ends at once: its order decides which keywords win and
 * how categories are sorted, and its entries supply the department of a slug. Moving an entry
 * therefore changes both matching and display.
 */
import { isRecord } from '@/shared/utils/plain'
import { text } from '@/shared/utils/shape'

/**
 * The const assertion keeps each id as a literal type; without it GearDepartment would widen to
 * string and mistyped departments would compile.
 */
export const GEAR_DEPARTMENTS = [
  { id: 'camera', label: 'Camera' },
  { id: 'lenses', label: 'Lenses & Filters' },
  { id: 'lensControl', label: 'Lens Control' },
  { id: 'monitoring', label: 'Monitoring' },
  { id: 'power', label: 'Power' },
  { id: 'support', label: 'Support' },
  { id: 'lighting', label: 'Lighting' },
  { id: 'audio', label: 'Audio' },
  { id: 'general', label: 'General' },
] as const

/**
 * Follows the table above, so a new department also makes the compiler ask for an entry in records
 * keyed by this type, such as placeOfDepartment.
 */
export type GearDepartment = (typeof GEAR_DEPARTMENTS)[number]['id']

/**
 * The keywords are tested against a lower-cased name and have no i flag, so a capital letter in a
 * pattern could not match. They must not get a g flag either: these expressions are reused, and
 * test would then resume from where the last match ended. In JavaScript \b knows only ASCII
 * letters, digits and the underscore as parts of a word, so it also sees a word boundary between
 * 'r' and 'ä'.
 */
export interface GearCategory {
  /**
   * Has to be unique: gearDepartments and taxonomyPlaces use it as a key, and a later duplicate
   * would overwrite the earlier entry there.
   */
  slug: string
  department: GearDepartment
  /** English; screens look the slug up in "gearCategories". */
  label: string
  /** What the name of a device says when its category does not. */
  keywords?: RegExp
}

/** Categories in display order. The first whose keywords match a name counts: cables come before what they connect. */
export const GEAR_CATEGORIES: readonly GearCategory[] = [
  {
    slug: 'cameras',
    department: 'camera',
    label: 'Cameras',
    keywords:
      /^([a-c][- ])?(camera|kamera)( [a-c])?$|(camera|kamera)[- ]?body|^(foto|system|spiegelreflex)kamera(?!.*(akku|gurt|kabel|tasche))/,
  },
  { slug: 'action_cameras', department: 'camera', label: 'Action Cameras', keywords: /\bgopro\b|action cam/ },
  { slug: 'drones', department: 'camera', label: 'Drones', keywords: /\bdrone|drohne|\bmavic\b|\binspire\b/ },
  {
    slug: 'viewfinders',
    department: 'camera',
    label: 'Viewfinders',
    keywords: /viewfinder|sucher\b|\bevf\b/,
  },
  {
    slug: 'media',
    department: 'camera',
    label: 'Media & Readers',
    keywords:
      /\bcfast|\bcfexpress|\bsxs\b|\bssds?\b|card ?reader|kartenleser|\bmemory card|\bsd.?(card|karte)|speicherkarte|hard drive|festplatte/,
  },
  {
    slug: 'lenses',
    department: 'lenses',
    label: 'Lenses',
    // Matte boxes and filters name the lenses that they are for.
    keywords:
      /^(?!.*(matte ?box|kompendium|filter|\bi?rnd\b|\bpolari[sz]er|motor|clean|reinig|tissue|\bcase\b|\bbag\b|tasche|koffer|cable|kabel|support|stütze)).*(\blens(es)?\b|objektiv|festbrennweite|\d ?mm t\d|\bprimes?\b|\bzoom \d)/,
  },
  { slug: 'matteboxes', department: 'lenses', label: 'Matte Boxes', keywords: /matte ?box|kompendium/ },
  {
    slug: 'filters',
    department: 'lenses',
    label: 'Filters',
    keywords: /filter(?!folie)|\bi?rnd\b|\bpolari[sz]er/,
  },
  {
    slug: 'fiz_cables',
    department: 'lensControl',
    label: 'Lens Control Cables',
    keywords: /\b(fiz|lbus|lcs)\b.*(cable|kabel)|(cable|kabel).*\b(fiz|lbus|lcs)\b/,
  },
  {
    slug: 'fiz_accessories',
    department: 'lensControl',
    label: 'Lens Control Accessories',
    keywords: /focus ring|marking disk|gear ring|motor bracket/,
  },
  {
    slug: 'fiz',
    department: 'lensControl',
    label: 'Lens Control',
    keywords:
      /follow ?focus|\bfiz\b|lens motor|objektivmotor|hand ?unit|handeinheit|funkschärfe|schärfezieh|\bcforce\b/,
  },
  {
    slug: 'video_cables',
    department: 'monitoring',
    label: 'Video Cables',
    keywords: /\b(bnc|sdi|hdmi)\b.*(cable|kabel)|(cable|kabel).*\b(sdi|hdmi)\b|\bbnc\b|videokabel/,
  },
  { slug: 'monitors', department: 'monitoring', label: 'Monitors', keywords: /monitor/ },
  {
    slug: 'wireless_video',
    department: 'monitoring',
    label: 'Wireless Video',
    keywords:
      /wireless video|(video|bild)funk|(?<!(ton|audio).*)funkstrecke|\b(transmitter|receiver|tx|rx)\b/,
  },
  {
    slug: 'video_assist',
    department: 'monitoring',
    label: 'Video Assist',
    keywords: /video assist|video village/,
  },
  {
    slug: 'power_cables',
    department: 'power',
    label: 'Power Cables',
    keywords:
      /\b(d-?tap|power|xlr ?4|schuko)\b.*(cable|extension|kabel|verlängerung)|\bd-?tap to\b|stromkabel|kabeltrommel|extension (cord|cable)|verlängerungskabel|stromverteil|steckdose|power strip/,
  },
  {
    slug: 'chargers',
    department: 'power',
    label: 'Chargers',
    keywords: /\bcharger|ladegerät|ladestation|ladeschale|lader\b/,
  },
  {
    slug: 'batteries',
    department: 'power',
    label: 'Batteries',
    keywords: /^(?!.*(\baaa?\b|platt?e)).*(\bbatter(y|ies)\b|batterie|akku|power ?bank)/,
  },
  {
    slug: 'battery_plates',
    department: 'power',
    label: 'Battery Plates',
    keywords: /\bhot-?swap|(battery |akku|batterie)platt?e/,
  },
  { slug: 'tripod_sets', department: 'support', label: 'Tripod Sets', keywords: /tripod (set|kit|system)/ },
  {
    slug: 'tripod_heads',
    department: 'support',
    label: 'Fluid Heads',
    keywords: /fluid ?(head|kopf)|(tripod|geared) head|stativkopf|neigekopf|getriebekopf/,
  },
  {
    slug: 'tripod_legs',
    department: 'support',
    label: 'Tripod Legs',
    keywords:
      /^(?!.*(licht|lampe|leuchte|mikro|combo|\bc-?stativ)).*stativ|\btripod|baby ?legs|hi(gh)?[- ]?hat|dreibein|\bspreader\b|spinne\b/,
  },
  {
    slug: 'gimbals',
    department: 'support',
    label: 'Gimbals & Stabilisers',
    keywords: /gimbal|easyrig|steadicam/,
  },
  {
    slug: 'camera_support',
    department: 'support',
    label: 'Camera Support',
    keywords: /base ?plate|(grund|boden)platte|shoulder pad|schulterstütze|dovetail|\bcage\b/,
  },
  {
    slug: 'rigging',
    department: 'support',
    label: 'Rigging',
    keywords:
      /\bclamps?\b|superclamp|klemme|(magic|gelenk) ?arm|\brods?\b|slider|dolly|schiene|\btracks?\b|\bkran\b|\bcrane\b|\bjib\b|sand ?(bag|sack|säcke)|apple ?box|spanngurt|ratchet strap/,
  },
  {
    slug: 'carts',
    department: 'support',
    label: 'Carts',
    keywords: /\bcarts?\b|\bmagliner\b|(kamera|roll|transport)wagen/,
  },
  { slug: 'light_hmi', department: 'lighting', label: 'HMI', keywords: /\bhmi\b|arrimax/ },
  {
    slug: 'light_tungsten',
    department: 'lighting',
    label: 'Tungsten',
    keywords: /tungsten|halogen|dedolight/,
  },
  {
    slug: 'light_fluorescent',
    department: 'lighting',
    label: 'Fluorescent',
    keywords: /kino ?flo|leuchtstoff/,
  },
  { slug: 'light_tube', department: 'lighting', label: 'LED Tubes', keywords: /\bled.?(tube|röhre)|astera/ },
  {
    slug: 'light_panel',
    department: 'lighting',
    label: 'LED Panels',
    keywords: /\bled.?(panel|fläche)|skypanel|litemat/,
  },
  {
    slug: 'light_cob',
    department: 'lighting',
    label: 'LED Spots',
    keywords: /scheinwerfer|spotlight|\bled.?(light|licht|leuchte|spot)/,
  },
  {
    slug: 'light_modifiers',
    department: 'lighting',
    label: 'Modifiers & Flags',
    keywords:
      /softbox|chimera|\bdiffusion\b|diffusor|\bflags?\b|floppy|fahne|\breflector|reflektor|\bfresnel\b|butterfly|polystyrol|styropor|molton|\bfolien?\b|farbfolie|filterfolie|\bgels?\b|\bframe \d/,
  },
  {
    slug: 'light_stands',
    department: 'lighting',
    label: 'Light Stands',
    keywords:
      /\bc-?sta(nd|tiv)|light stand|(licht|lampen|leuchten)stativ|\bcombo ?sta(nd|tiv)|galgenarm|grip ?arm/,
  },
  {
    slug: 'audio',
    department: 'audio',
    label: 'Audio',
    keywords:
      /\bmicrophone|mikro(f|ph)on|\blavalier|ansteckmikro|\bboom ?pole|tonangel|tonmischer|sound recorder|kopfhörer|headphone|funkstrecke/,
  },
  {
    slug: 'bags_cases',
    department: 'general',
    label: 'Bags & Cases',
    keywords: /\bcases?\b|\bbags?\b|koffer\b|tasche\b|\bpelican\b|\bpeli\b/,
  },
  {
    slug: 'consumables',
    department: 'general',
    label: 'Consumables',
    keywords:
      /\btapes?\b|\btissues?\b|klebeband|gaff(a|er)|\bwipes\b|reinig(er|ung)|clean(er|ing)|druckluft|canned air|\b(batter(ies|ien?)|akkus?) aaa?\b|\baaa?.(batter|akku)|kabelbinder|cable ties?/,
  },
  { slug: 'accessories_misc', department: 'general', label: 'Other Accessories' },
]

/** The department of a category, by the slug of that. */
export const gearDepartments: ReadonlyMap<string, GearDepartment> = new Map(
  GEAR_CATEGORIES.map(({ slug, department }) => [slug, department]),
)

/**
 * The entry with this slug is the one without keywords, so categoryInName does not return it. A
 * caller can thus tell a name that says nothing from one that was recognised.
 */
const fallbackSlug = 'accessories_misc'

/**
 * Keys are matched exactly, upper and lower case included. A Map is used for the lookup, so a
 * subcategory called 'constructor' finds nothing, where a plain object would return an inherited
 * member. 'tripods' starts out as legs here; classifyGearCategory may still turn it into a set.
 */
const slugsOfSubcategory = new Map(
  Object.entries({
    motors: 'fiz',
    controllers: 'fiz',
    handUnits: 'fiz',
    distance: 'fiz',
    cables_fiz: 'fiz_cables',
    cables_power: 'power_cables',
    cables_video: 'video_cables',
    chargers: 'chargers',
    batteryPlates: 'battery_plates',
    cages: 'camera_support',
    cameraSupport: 'camera_support',
    cardReaders: 'media',
    matteboxes: 'matteboxes',
    rigging: 'rigging',
    tripods: 'tripod_legs',
    tripodLegs: 'tripod_legs',
    tripodHeads: 'tripod_heads',
    bags: 'bags_cases',
    cases: 'bags_cases',
  }),
)

/** The catalogue has one group for all that carries a camera. */
const slugsOfSupport = new Map([
  ['tripod', 'tripod_legs'],
  ['spreader', 'tripod_legs'],
  ['fluid-head', 'tripod_heads'],
  ['geared-head', 'tripod_heads'],
  ['body-rig', 'gimbals'],
  ['vest', 'gimbals'],
  ['z-axis-arm', 'gimbals'],
])

/**
 * Stores each key as written and in lower case, so both 'directorMonitors' and 'directormonitors'
 * lead to 'monitors'. The subcategories are added as well, for devices that carry such a word as
 * their category: 'chargers' works in either field. 'accessories' is left out, being too broad to
 * name one slug; such a device goes on to its name. 'lights' is absent because
 * classifyGearCategory settles it before this map is read.
 */
const slugsOfCategory = new Map(
  Object.entries({
    cameras: 'cameras',
    actionCameras: 'action_cameras',
    actionCameraControllers: 'action_cameras',
    drones: 'drones',
    droneControllers: 'drones',
    viewfinders: 'viewfinders',
    media: 'media',
    lenses: 'lenses',
    filterOptions: 'filters',
    fiz: 'fiz',
    monitors: 'monitors',
    directorMonitors: 'monitors',
    video: 'wireless_video',
    wirelessReceivers: 'wireless_video',
    iosVideo: 'wireless_video',
    videoAssist: 'video_assist',
    batteries: 'batteries',
    batteryHotswaps: 'battery_plates',
    gimbals: 'gimbals',
    carts: 'carts',
    modifiers: 'light_modifiers',
    flagsAndFrames: 'light_modifiers',
    lightStands: 'light_stands',
    audio: 'audio',
    consumables: 'consumables',
    ...Object.fromEntries(slugsOfSubcategory),
  }).flatMap(([category, slug]) => [
    [category, slug],
    [category.toLowerCase(), slug],
  ]),
)

/** A device as the catalogue, the library or a person describes it. */
export interface ClassifiedGear {
  /**
   * The fields are unknown because descriptions from different sources may hold anything; the
   * functions below pass them through text before using them as strings.
   */
  category?: unknown
  subcategory?: unknown
  name?: unknown
  /**
   * Matters for lights and for the subcategory 'cameraSupport'; classification ignores it
   * elsewhere.
   */
  type?: unknown
}

/** The first that matches counts: a tube of pixels is a tube, whatever else it is called. */
const lightTypes: readonly (readonly [RegExp, string])[] = [
  [/\bhmi\b|arrimax|\bm18\b|\bm40\b/, 'light_hmi'],
  [/tungsten|halogen|blonde|redhead|dedolight/, 'light_tungsten'],
  [/fluoresc|kino/, 'light_fluorescent'],
  [/tube|pixel|astera|quasar|\bbar\b/, 'light_tube'],
  [/panel|soft ?(light|panel)|\bmat\b|flex|litemat|skypanel/, 'light_panel'],
]

/**
 * Searches type and name as one text, so either can decide. Type 'LED panel' with the name 'Nova
 * P300c' gives 'led panel nova p300c' and so 'light_panel'; a bare 'M18' is known as an HMI by its
 * name.
 */
export function classifyLightType({ type, name }: ClassifiedGear): string {
  const words = `${text(type)} ${text(name)}`.toLowerCase()
  // A light that matches no pattern counts as a spot, so a device known to be a light always gets
  // a lighting slug.
  return lightTypes.find(([pattern]) => pattern.test(words))?.[1] ?? 'light_cob'
}

/** The category that a name speaks of; undefined where it speaks of none. */
export function categoryInName(name: string): string | undefined {
  const words = name.toLowerCase()
  // The order of the table and the exclusions inside the patterns work together. 'Lens motor'
  // reaches the lenses first, but their pattern rejects names with 'motor', so the search goes on
  // to 'fiz'. 'Batterien AA' is refused by the batteries for its 'aa' and ends in the consumables.
  // A new keyword has to be checked against the entries before it, which may catch the name
  // earlier, and against those after it, from which it may take names.
  return GEAR_CATEGORIES.find(({ keywords }) => keywords?.test(words))?.slug
}

/**
 * Tells a complete tripod from its legs: 'flowtech 100 w/head' and 'flowtech 100 set' match,
 * 'flowtech 100' does not. Expects a lower-cased name.
 */
const tripodSet = /\b(set|kit|system)\b|with head|(w\/|\+) ?head/

/** The one category under which the library, owned gear and shared lists show a device. */
export function classifyGearCategory(device: ClassifiedGear | null | undefined): string {
  // Null, undefined and anything else that is no record end in the fallback, so callers need no
  // check of their own.
  if (!isRecord(device)) return fallbackSlug
  const category = text(device.category)
  const subcategory = text(device.subcategory)
  const name = text(device.name).toLowerCase()
  // Comes before the maps, because 'lights' says nothing about the kind of light. The prefix also
  // covers subcategories such as 'lightFixtures', even where the category is missing.
  if (category === 'lights' || subcategory.startsWith('light')) return classifyLightType(device)
  // For camera support the type is more exact than the group: 'fluid-head' gives 'tripod_heads'.
  // An unlisted type leaves this undefined, and the next line falls back to 'camera_support'.
  const ofSupport = subcategory === 'cameraSupport' ? slugsOfSupport.get(text(device.type)) : undefined
  const ofSubcategory = ofSupport ?? slugsOfSubcategory.get(subcategory)
  // Runs after both lookups, so it catches legs found by type as well as by subcategory. Heads are
  // left alone, even with 'system' in their name.
  if (ofSubcategory === 'tripod_legs' && tripodSet.test(name)) return 'tripod_sets'
  // The name comes last because free text is the weakest hint: a power cable filed under
  // 'cables_power' is settled by the first step, whatever it is called. 'DirectorMonitors' fails
  // the exact lookup and is found in lower case. A device that has just the name 'Thing' passes
  // through every step to the fallback.
  return (
    ofSubcategory ??
    slugsOfCategory.get(category) ??
    slugsOfCategory.get(category.toLowerCase()) ??
    categoryInName(name) ??
    fallbackSlug
  )
}

/**
 * Slug and label share one place, so 'cameras' and 'Cameras' sort alike and the names to be sorted
 * may be either.
 */
const taxonomyPlaces = new Map(
  GEAR_CATEGORIES.flatMap(({ slug, label }, place) => [
    [slug, place],
    [label, place],
  ]),
)

/** Sorts categories as the user ordered them; those that the order does not name follow as in the taxonomy. */
export function sortCategoriesByOrder(
  names: readonly unknown[],
  order: readonly string[] | { order?: readonly string[] } | null | undefined,
  last = '',
): string[] {
  // Takes the bare list or an object that wraps it; with null, undefined or no order inside, the
  // taxonomy alone sets the sequence.
  const ordered = (Array.isArray(order) ? order : (order as { order?: string[] } | null)?.order) ?? []
  // Relies on the order naming each category once, as a repeated name would take its later place.
  const places = new Map<string, number>(ordered.map((name: string, place: number) => [name, place]))
  // An absent name gets the size of the map, which lies past the places in it. With the order
  // ['audio'], 'audio' has place 0 and the rest share place 1, so the next comparison has to
  // separate them.
  const placeIn = (map: ReadonlyMap<string, number>, name: string) => map.get(name) ?? map.size
  // filter makes a new array, so sort leaves the caller's untouched. Each comparison counts only
  // when those before it give 0. The one for last stands first and pushes that name to the end
  // even if the user's order puts it elsewhere. 'cameras' (place 0) comes before 'lenses' (place
  // 5) by the taxonomy, while two names unknown to both maps are left to localeCompare.
  return names
    .filter((name) => typeof name === 'string')
    .sort(
      (a, b) =>
        Number(a === last) - Number(b === last) ||
        placeIn(places, a) - placeIn(places, b) ||
        placeIn(taxonomyPlaces, a) - placeIn(taxonomyPlaces, b) ||
        a.localeCompare(b),
    )
}
