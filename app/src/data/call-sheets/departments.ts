import type { Translate } from '@/i18n'

/** All departments, in the order in which a sheet lists them. */
export const departments = [
  'direction',
  'camera',
  'light',
  'sound',
  'art',
  'costume',
  'location',
  'production',
  'other',
] as const

export type Department = (typeof departments)[number]

const costume = /costume|kostüm|wardrobe|garderob|ankleid|gewand|schneider|seamstress|\bdresser/i
const makeUp =
  /make[- ]?up|maske|\bhair|\bhaar|\b(hmu|mua)\b|visagist|friseu|perück|groomer|barber|prosthetic/i

/** Departments by the words of roles in both languages. The first that fits wins: an art director directs nobody. */
const words: readonly [Department, RegExp][] = [
  // Whoever mixes pictures needs no sound call, and whoever pulls focus for the crane none of the grips.
  [
    'camera',
    /\b(vision|video) mixer\b|bildmisch|\bfocus|schärfe|\b([12](st|nd|\.)?|first|second) ?ac\b|kameraass|camera assist|schwenker|steadicam/i,
  ],
  ['sound', /\b(sound|audio|boom|ton|tonmeister|tonassistenz|mixer|angler)|originalton|filmton/i],
  // Grips carry the camera, and don't belong to it. Nor does everybody who operates something.
  [
    'light',
    /kamerabühne|\bkran|\b(crane|genny|follow ?spot)\b|\b(lamp|generator|lights?|lighting|dimmer|board)\b.*\boperator|verfolger/i,
  ],
  [
    'camera',
    /photograph|videograph|cinematograph|digital imaging|photo assist|\b(camera|kamera|dop|dp|[123](st|nd|rd|\.)? ?ac|focus|clapper|dit|data|steadicam|gimbal|ronin|fpv|drone|loader|video|vtr|q-?take|playback|operator|stills?|dmt|epk|vision|shader|racks|ccu|evs|slomo|maz)\b|kamera|bildgestalt|materialass|(set|stand)foto|fotograf|videograf|fotoass|\bdrohne|[ck]olou?rist|\b(video|bild)(op|techn|ingenieur)|datenmanag|making[- ]?of|\b[1-3]\.? ?ka\b/i,
  ],
  [
    'light',
    /\b(gaffer|spark|best ?(boy|girl)|key grip|grip|dolly|rigger|rigging|genny|generator|bühne|light\w*|electric\w*|juicer|slt)\b|licht|beleucht|elektri|\bdolly|\bbühnen(?!bild)|head technician/i,
  ],
  [
    'art',
    /\b(art|production design\w*|set (dress|decor|design)\w*|props?|property|construction|scenic|graphics?)\b|\bset(bau|dress)|\bfood ?styl|prop ?master|\b(greens ?man|carpenter|buyer|leadman|schreiner)\b|szenenbild|bühnenbild|ausstatt|requisit|innenrequisit|baubühne/i,
  ],
  ['costume', costume],
  ['costume', makeUp],
  ['costume', /\bstyl(ist|ing)/i],
  [
    'location',
    /\b(locations?|set manager|medic|safety|security|intimacy|unit manager|sfx|blocker|paramedic|nurse|al)\b|\bstunt|location ?scout|motiv|aufnahmeleit|sanität|sicherheit|sperrer|sperrposten|absperr|ersthelf|brandwache|feuerwehr|pyrotech|armou?rer|waffenmeister|wrangler|tiertrainer/i,
  ],
  [
    'production',
    /\btechnical (director|manager)|technische leitung|\b(produc\w*|coordinator|accountant|transport|driver|runner(in)?|caterer|catering|chef|cook|pa|pm|upm|craft service|crafty|teamster)\b|\b(setrunner|koch|köchin)\b|geschäftsführ|produktion|produzent|herstellungsleit|fahrer|kraftfahr/i,
  ],
  [
    'direction',
    /\b(director|ad|[123](st|nd|rd)? ?ad|assistant director|script|continuity|casting|choreographer)\b|coach|komparsenbetreu|\b[1-3]\.? ?ra\b|regie|regiss/i,
  ],
]

/** What a department or a role belongs to. */
export function departmentOf(...texts: (string | null | undefined)[]): Department {
  for (const text of texts) {
    const found = text && words.find(([, pattern]) => pattern.test(text))
    if (found) return found[0]
  }
  return 'other'
}

const names: readonly [Department, RegExp][] = [
  ['direction', /^(direction|directing|regie|regiss|assistant director|ads?\b)/i],
  ['camera', /camera|kamera(?!bühne)/i],
  ['light', /light|licht|beleucht|grip|electric|elektr|(?<!bau)bühne(?!nbild)|^(g ?& ?e|lx)\b/i],
  ['sound', /^(set[- ]|production )?(sound|audio|ton|tonabteilung)\b/i],
  [
    'art',
    /^art\b|\b(set|production) (design|dress|dec)|szenenbild|ausstattung|requisit|^prop|setbau|baubühne|bühnenbild/i,
  ],
  ['costume', costume],
  ['costume', makeUp],
  ['location', /location|motiv|aufnahmeleit|^set$|\bal\b/i],
  ['production', /^(production\b|produktion|transpo|drivers?\b|fahrer\b)/i],
]

/** The department that a line of call times means; null for others, such as catering. */
export const departmentNamed = (label: string | undefined): Department | null =>
  names.find(([, pattern]) => label && pattern.test(label))?.[0] ?? null

type Craft = 'costume' | 'makeUp' | 'grip' | 'electric'

const crafts: readonly [Craft, RegExp][] = [
  ['costume', costume],
  ['makeUp', makeUp],
  ['grip', /\bgrip|(?<!bau)bühne(?!nbild)|\b(dolly|kran|crane)/i],
  ['electric', /gaffer|\bspark|electri|elektri|beleucht|licht|\blight/i],
]

/**
 * Costume and make-up are one department, with calls of their own, and so are grip and electric. Undefined for what names
 * both or neither.
 */
export function craftOf(text = ''): Craft | undefined {
  const [craft, other] = crafts.filter(([, pattern]) => pattern.test(text))
  return other ? undefined : craft?.[0]
}

export function departmentLabel(department: Department, t: Translate): string {
  switch (department) {
    case 'direction':
      return t('callSheet.departments.direction', 'Direction')
    case 'camera':
      return t('callSheet.departments.camera', 'Camera')
    case 'light':
      return t('callSheet.departments.light', 'Light and grip')
    case 'sound':
      return t('callSheet.departments.sound', 'Sound')
    case 'art':
      return t('callSheet.departments.art', 'Art')
    case 'costume':
      return t('callSheet.departments.costume', 'Costume, make-up')
    case 'location':
      return t('callSheet.departments.location', 'Location and set')
    case 'production':
      return t('callSheet.departments.production', 'Production, transport')
    default:
      return t('callSheet.departments.other', 'Further crew')
  }
}
